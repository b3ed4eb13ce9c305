import type { Browser } from 'playwright-core'
import { median } from './drawn'
import type { Figure, Serve } from './measure'
import { phone, signIn } from './phone'

const WATERING = 4000
const STILL = 2000

/** Notes how long every frame takes while the tree is watered. */
const watchFrames = async (duration: number) => {
  const frames: number[] = []
  const start = performance.now()
  let last = start
  while (last - start < duration) {
    const now = await new Promise<number>((next) => requestAnimationFrame(next))
    frames.push(now - last)
    last = now
  }
  return frames.slice(1)
}

/** The growth game at its liveliest: drops fall, winners fly by and the bar fills. */
export async function game(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address, store } = await serve()
  const { members } = store.state
  const { page } = await phone(browser)
  await signIn(page, members.signIn(members.first))
  await page.goto(`${address}/#/pages/sproutParadise/home/index?id=3203`)
  await page.getByRole('dialog', { name: '红包雨' }).getByRole('button', { name: '关闭' }).tap()
  await page.waitForTimeout(3500)

  const watch = async (duration: number) => {
    const frames = await page.evaluate(watchFrames, duration)
    return `${Math.round(1000 / median(frames))}, ${frames.filter((took) => took > 50).length} slow ones`
  }
  const stop = await page.addStyleTag({ content: '* { animation: none !important }' })
  const still = await watch(STILL)
  await stop.evaluate((style) => (style as HTMLStyleElement).remove())

  await page.getByRole('button', { name: /剩余/ }).tap()
  const watering = await watch(WATERING)
  await page.context().close()

  return [
    { name: "Frames a second in the growth game's scene, standing still", value: still, aim: '60' },
    { name: 'The same while a watering plays', value: watering, aim: 'the same' },
  ]
}
