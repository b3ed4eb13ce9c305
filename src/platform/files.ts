import { Capacitor } from '@capacitor/core'

/** The URL at which pages find a file of the phone. */
export const localFile = (path: string) => Capacitor.convertFileSrc(path)

/** Preloads a picture so that it shows in its element's first frame. Errors are left to the element. */
export async function preloadPicture(url: string) {
  const picture = new Image()
  picture.src = url
  await picture.decode().catch(() => {})
}

/** A picture or file as a base64 data text, as canvases and uploads take it. */
export async function fetchAsDataUrl(url: string): Promise<string> {
  const file = await (await fetch(url)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** A canvas to draw a picture on that only then shows somewhere. */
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
