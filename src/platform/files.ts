import { fetchAsDataUrl } from './data-url'

/** A canvas that is drawn on before it shows anywhere. */
export function createCanvas(width: number, height: number) {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  return canvas
}

/** A picture ready to be drawn on a canvas, wherever it comes from. */
export async function loadPicture(url: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.src = url.startsWith('data:') ? url : await fetchAsDataUrl(url)
  await picture.decode()
  return picture
}

/** Keeps a picture for the rest of this run and returns its URL; rejects data that is not a picture. */
export async function keepPicture(dataUrl: string): Promise<string> {
  await loadPicture(dataUrl)
  return URL.createObjectURL(await (await fetch(dataUrl)).blob())
}

/** For reading small print, also in a long screenshot: more pixels than these only cost time. */
const MOST_PIXELS = 3_000_000

/** A smaller JPEG of a picked picture, as a URL for this run. Rejects what is no picture. */
export async function compressPicture(url: string, mostPixels = MOST_PIXELS): Promise<string> {
  const photo = await openPhoto(url)
  const scale = Math.min(1, Math.sqrt(mostPixels / (photo.naturalWidth * photo.naturalHeight)))
  const canvas = createCanvas(Math.round(photo.naturalWidth * scale), Math.round(photo.naturalHeight * scale))
  const context = canvas.getContext('2d')!
  // A JPEG has no transparent parts, and would make them black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(photo, 0, 0, canvas.width, canvas.height)
  return saveCanvas(canvas, { quality: 0.8 })
}

const HEAVY = 1_000_000

/** Phones take photos in other formats, and write into them where they were taken. */
const PLACELESS = ['image/png', 'image/gif']

/**
 * A picked picture for an upload. On a weak line, a photo of the camera's own size would run out of time. A smaller one is
 * drawn anew too, so that nobody who sees it learns where its user lives.
 */
export async function lighterPicture(url: string, mostPixels?: number): Promise<string> {
  try {
    const { size, type } = await (await fetch(url)).blob()
    return size > HEAVY || !PLACELESS.includes(type) ? await compressPicture(url, mostPixels) : url
  } catch {
    return url
  }
}

/** A canvas as a picture file, whose URL serves it until `releaseFile`. The canvas is empty afterwards. */
export async function saveCanvas(canvas: HTMLCanvasElement, { type = 'image/jpeg', quality = 0.92 } = {}) {
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))
  // Safari doesn't free a canvas's memory when it is dropped, only when it is made empty.
  canvas.width = canvas.height = 0
  if (!file) throw new Error('the canvas could not be saved')
  return URL.createObjectURL(file)
}

/** Frees the memory behind a file that this app has made or downloaded. Other URLs are left alone. */
export const releaseFile = (url: string) => URL.revokeObjectURL(url)

/**
 * A photo of any size, by the URL of a local file. Unlike `loadPicture` it keeps no copy of the file and is not decoded
 * before it is drawn: 48 megapixels take 200 MB.
 */
export function openPhoto(url: string): Promise<HTMLImageElement> {
  const photo = new Image()
  return new Promise((resolve, reject) => {
    photo.onload = () => resolve(photo)
    photo.onerror = () => reject(new Error('照片打不开，请换一张'))
    photo.src = url
  })
}
