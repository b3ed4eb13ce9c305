import type { Browser } from 'playwright-core'
import { median, ms } from './drawn'
import type { Figure, Serve } from './measure'
import { phone, signIn } from './phone'

/** The frames from a tap on the draw button until the wheel rests, and when it began to turn. Runs in the browser. */
const turnWheel = async () => {
  const page = document.querySelector('.page-view.on-top')!
  const slots = page.querySelector('.slots')!
  const angle = () => getComputedStyle(slots).transform
  const resting = angle()
  const frames: number[] = []
  const start = performance.now()
  let last = start
  let began = 0
  page.querySelector<HTMLElement>('#lotteryMainDrawBtn')!.click()
  while (!page.querySelector('[role=dialog]')) {
    const now = await new Promise<number>((next) => requestAnimationFrame(next))
    if (began) frames.push(now - last)
    else if (angle() !== resting) began = now - start
    last = now
  }
  return { began, frames }
}

/** The lottery wheel: how soon a tap turns it, and whether it turns smoothly. */
export async function wheel(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address, store } = await serve()
  const { page } = await phone(browser)
  const { members } = store.state
  await signIn(page, members.signIn(members.first))
  await page.goto(`${address}/#/pages/activity/lottery/index?id=9`)
  await page.waitForSelector('#lotteryMainDrawBtn')
  await page.waitForTimeout(2000)

  const turns: Awaited<ReturnType<typeof turnWheel>>[] = []
  while (turns.length < 3) {
    turns.push(await page.evaluate(turnWheel))
    await page.waitForTimeout(3000)
    await page.locator('[role=dialog] [aria-label=关闭]').tap()
    await page.waitForTimeout(300)
  }
  await page.context().close()

  const frames = turns.flatMap((turn) => turn.frames)
  const missed = frames.filter((took) => took > 25).length
  return [
    { name: 'From a tap to the turning wheel', value: ms(turns.map(({ began }) => began)), aim: '< 100 ms' },
    {
      name: 'Frames a second while the wheel turns',
      value: `${Math.round(1000 / median(frames))}, ${missed} of ${frames.length} late`,
      aim: '60, 0 late',
    },
  ]
}
