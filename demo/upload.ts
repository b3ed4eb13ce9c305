import { randomUUID } from 'node:crypto'
import { refuse, type Call } from './protocol'
import type { State } from './state'

/** Anything else is served as plain bytes, so that an upload can never run as a page. */
export const PICTURE_TYPE = /^image\/(png|jpeg|gif|webp)$/

/** The fields of a multipart request; nothing when it is none. */
export const formOf = ({ bytes, headers }: Call) =>
  new Response(new Uint8Array(bytes), { headers: { 'Content-Type': headers['content-type'] ?? '' } })
    .formData()
    .catch(() => undefined)

async function fileOf(call: Call, field: string) {
  const file = (await formOf(call))?.get(field)
  return file && typeof file !== 'string' && file.size ? file : refuse('请选择要上传的文件')
}

/** Puts the file of a multipart request on the image host, and returns its URL. */
export async function keepUpload(uploads: State['uploads'], call: Call, field: string) {
  const file = await fileOf(call, field)
  const [type = 'application/octet-stream', extension = 'jpg'] = PICTURE_TYPE.exec(file.type) ?? []
  const path = `uploads/${randomUUID()}.${extension}`
  uploads.set(path, { type, data: Buffer.from(await file.arrayBuffer()) })
  return `/pictures/${path}`
}
