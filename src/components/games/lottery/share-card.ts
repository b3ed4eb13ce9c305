import type { LotteryPrize } from '@/api/activities'
import { createCanvas, loadPicture } from '@/platform/files'
import { imgUrl } from '@/utils/pictures'
import { SHARE_BACKGROUND, shownPrizes } from './poster'

/* The picture of the card by which a lottery is shared: the activity's background with three of its prizes. */

/** Left edges of the three places, as parts of the width. */
const PLACES = [0.02, 0.34, 0.67]

/** Rejects when a picture can't be loaded. */
export async function drawShareCard(prizes: LotteryPrize[], width: number, background?: string) {
  const height = width * 0.8
  const canvas = createCanvas(Math.round(width), Math.round(height))
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(await loadPicture(background || imgUrl(SHARE_BACKGROUND)), 0, 0, width, height)

  for (const [index, { url, prizeName }] of shownPrizes(prizes).entries()) {
    const left = PLACES[index] * width
    context.fillStyle = '#fff'
    context.beginPath()
    context.roundRect(left, 0.58 * height, 0.3 * width, 0.4 * height, 10)
    context.fill()
    if (url) {
      const picture = await loadPicture(url)
      context.drawImage(picture, left + 0.02 * width, 0.6 * height, 0.26 * width, 0.3 * height)
    }
    context.fillStyle = '#000'
    context.font = '12px sans-serif'
    context.textAlign = 'center'
    context.fillText(prizeName ?? '', left + 0.15 * width, 0.96 * height, 0.26 * width)
  }
  return canvas
}
