import type { Browser } from 'playwright-core'
import { median } from './drawn'
import type { Figure, Serve } from './measure'
import { phone } from './phone'

const ELEMENTS = 20
const EDITOR = `/pages/gift/diy/create-gift-card/add-widget?cardImage=${encodeURIComponent('/pictures/gift/diy/backgrounds/sunset.png')}&diyCardType=2`

/** Notes how long every frame takes, until it is read. */
const noteFrames = () => {
  const frames: number[] = []
  let last = performance.now()
  const note = (now: number) => {
    frames.push(now - last)
    last = now
    requestAnimationFrame(note)
  }
  requestAnimationFrame(note)
  Object.assign(window, { frames })
}

/** Drags a sticker about a card face that holds twenty, as a finger does for two seconds. */
export async function cardFace(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address } = await serve()
  const { page, session } = await phone(browser)
  await page.goto(`${address}/#${EDITOR}`)
  const sticker = page.getByLabel('贴纸 1', { exact: true })
  await sticker.waitFor()
  await page.waitForTimeout(2000)
  for (let count = 0; count < ELEMENTS; count++) await sticker.tap()
  await page.waitForTimeout(1000)

  const { x, y } = (await page.locator('#giftCardCanvas').boundingBox())!
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', step = 0) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        type === 'touchEnd'
          ? []
          : [{ x: x + 150 + 60 * Math.sin(step / 9), y: y + 140 - 50 * Math.sin(step / 7) }],
    })
  await touch('touchStart')
  await page.evaluate(noteFrames)
  for (let step = 0; step < 120; step++) {
    await touch('touchMove', step)
    await page.waitForTimeout(10)
  }
  const frames = await page.evaluate(() => (window as unknown as { frames: number[] }).frames.slice(5))
  await touch('touchEnd')
  await page.context().close()
  const late = frames.filter((took) => took > 34).length
  return [
    {
      name: `Dragging on a card face with ${ELEMENTS} elements`,
      value: `${median(frames).toFixed(1)} ms a frame, ${late} of ${frames.length} late`,
      aim: '16.7 ms',
    },
  ]
}
