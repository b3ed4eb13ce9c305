import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { createCanvas } from '../files'

// By default the library would fetch its WebAssembly file from a CDN.
prepareZXingModule({ overrides: { locateFile: () => reader } })

/** More points than these across make reading slower, not better. */
const LARGEST = 1600

/** The text of the code in a picture or in what a camera sees just now; undefined when there is none. */
export async function readCode(source: ImageBitmapSource): Promise<string | undefined> {
  const picture = await createImageBitmap(source)
  const scale = Math.min(1, LARGEST / Math.max(picture.width, picture.height))
  const canvas = createCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale))
  const pen = canvas.getContext('2d', { willReadFrequently: true })!
  // Saved codes often have a transparent background.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const [code] = await readBarcodes(pen.getImageData(0, 0, canvas.width, canvas.height), {
    maxNumberOfSymbols: 1,
  })
  return code?.text
}
