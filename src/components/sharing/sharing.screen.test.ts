import { expect, test } from 'vitest'
import { withClock } from '../../../tests/clock'
import { useShop } from '../../../tests/shop'
import { hold } from '../../../tests/steps'

const shop = useShop()

test('a poster is drawn whole, and the back key closes its sheet before the page', async () => {
  const page = await shop.open('/workshop/index')
  await page.getByRole('button', { name: 'sharing' }).tap()
  await page.getByRole('button', { name: 'poster' }).tap()
  const poster = page.getByAltText('分享海报')
  await poster.waitFor()
  const drawn = await poster.evaluate(async (picture: HTMLImageElement) => {
    const canvas = document.createElement('canvas')
    canvas.width = picture.naturalWidth
    canvas.height = picture.naturalHeight
    const context = canvas.getContext('2d')!
    context.drawImage(picture, 0, 0)
    const brightness = (x: number, y: number) => Math.round(context.getImageData(x, y, 1, 1).data[1] / 25)
    // The goods' background, the corner of the code, and the paper.
    return [canvas.width, canvas.height, brightness(100, 100), brightness(95, 723), brightness(10, 10)]
  })
  expect(drawn).toEqual([750, 1000, 9, 0, 10])

  await page.goBack()
  await poster.waitFor({ state: 'hidden' })
  expect(new URL(page.url()).hash).toBe('#/workshop/sharing')
})

test('the ways to share stay in their places when the poster is done, or a tap would miss them', async () => {
  const page = await shop.open('/workshop/sharing')
  const draw = await hold(page, '**/pictures/goods/5001-1.png')
  await page.getByRole('button', { name: 'poster' }).tap()
  const copy = page.getByRole('button', { name: '复制链接' })
  // Until they have slid in.
  await copy.tap({ trial: true })
  const place = await copy.boundingBox()
  draw()
  await page.getByAltText('分享海报').waitFor()
  expect(await copy.boundingBox()).toEqual(place)
})

test('a picture that never comes does not keep the poster back', async () => {
  const page = await shop.open('/workshop/sharing', { before: withClock })
  await hold(page, '**/pictures/goods/5001-1.png')
  const asked = page.waitForRequest('**/pictures/goods/5001-1.png')
  await page.getByRole('button', { name: 'poster' }).tap()
  await asked
  await page.clock.fastForward(15_000)
  await page.getByAltText('分享海报').waitFor()
})
