import type { Browser } from 'playwright-core'
import { median } from './drawn'
import type { Figure, Serve } from './measure'
import { phone, signIn } from './phone'

/** Catches every packet in sight a few times a second until the rain is over. Runs in the browser. */
const catchPackets = async () => {
  const frames: number[] = []
  let last = performance.now()
  let tapped = last
  while (document.querySelector('.packet')) {
    const now = await new Promise<number>((next) => requestAnimationFrame(next))
    frames.push(now - last)
    last = now
    if (now - tapped < 300) continue
    tapped = now
    const shown = [...document.querySelectorAll<HTMLElement>('.packet button')].find((packet) => {
      const { top } = packet.getBoundingClientRect()
      return top > 100 && top < innerHeight - 100
    })
    shown?.click()
  }
  return frames.slice(1)
}

/** The home page's red-envelope rain, which plays for ten seconds. */
export async function rain(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address, store } = await serve()
  const { page } = await phone(browser)
  const { members } = store.state
  await signIn(page, members.signIn(members.second))
  await page.goto(address)
  // Other pop-ups of the home page may come before it, one at a time.
  const close = page.locator('[role=dialog]:not(:has(#red-pop-join)) [aria-label=关闭]')
  await page.addLocatorHandler(close, () => close.first().tap())
  await page.locator('#red-pop-join').tap()
  await page.waitForSelector('.packet')
  const frames = await page.evaluate(catchPackets)
  await page.context().close()

  const slow = frames.filter((took) => took > 50).length
  return [
    {
      name: 'Frames a second in the red-envelope rain',
      value: `${Math.round(1000 / median(frames))}, ${slow} of ${frames.length} slow`,
      aim: '60, 0 slow',
    },
  ]
}
