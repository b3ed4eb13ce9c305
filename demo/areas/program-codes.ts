import { crc32, deflateSync } from 'node:zlib'
import { encode } from 'uqr'
import type { Area } from '../routes'

const SCALE = 8

function chunk(name: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(name), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** A QR code as a PNG file, which a canvas can draw everywhere. */
function codePicture(text: string) {
  const { size, data } = encode(text, { border: 1 })
  const width = size * SCALE
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(width, 4)
  // 8 bits a pixel, shades of grey.
  header.writeUInt8(8, 8)
  const rows = data.flatMap((row) => {
    const pixels = row.flatMap((isDark) => Array<number>(SCALE).fill(isDark ? 0 : 255))
    return Array<Buffer>(SCALE).fill(Buffer.from([0, ...pixels]))
  })
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.concat(rows))),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

/** The QR codes that open a page in the WeChat mini program. Here they open it on the web. */
const programCodes: Area = () => ({
  'POST /mallapi/wxqrcode/unlimited': ({ body, call }) => {
    const scene = encodeURIComponent(String(body.scene ?? ''))
    return codePicture(`http://${call.headers.host}/#/${String(body.page)}?scene=${scene}`).toString('base64')
  },
})

export default programCodes
