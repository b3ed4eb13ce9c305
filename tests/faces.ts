import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { moveFingers, type Point } from './phone'
import { top } from './steps'

/** Moves fingers over an element, from places on it by distances, all at once. */
export async function touch(page: Page, selector: string, fingers: { from: Point; by: Point }[]) {
  const { x, y } = (await top(page).locator(selector).boundingBox())!
  await moveFingers(
    page,
    fingers.map(({ from, by }) => ({ from: [x + from[0], y + from[1]], by })),
  )
}

/** The URLs of the pictures in the bucket, oldest first. */
export const facesIn = (store: DemoStore) =>
  [...store.state.uploads.keys()].filter((key) => key.startsWith('mall/')).map((key) => `/pictures/${key}`)

/** The size of a picture, and its colours at places that are given in hundredths of its sides. */
export const look = (page: Page, url: string, places: Point[] = []) =>
  page.evaluate(
    async ([src, wanted]) => {
      const picture = new Image()
      picture.src = src
      await picture.decode()
      const { naturalWidth: width, naturalHeight: height } = picture
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const context = canvas.getContext('2d')!
      context.drawImage(picture, 0, 0)
      const colours = wanted.map(([right, down]) => [
        ...context
          .getImageData((right * (width - 1)) / 100, (down * (height - 1)) / 100, 1, 1)
          .data.slice(0, 3),
      ])
      return { width, height, colours }
    },
    [url, places] as const,
  )

/** A plain picture file, for a file chooser. */
export async function photoFile(page: Page, width: number, height: number, colour: string) {
  const data = await page.evaluate(
    ([wide, high, fill]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: wide, height: high })
      const context = canvas.getContext('2d')!
      context.fillStyle = fill
      context.fillRect(0, 0, wide, high)
      return canvas.toDataURL('image/jpeg').split(',')[1]
    },
    [width, height, colour] as const,
  )
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(data, 'base64') }
}
