import type { Browser } from 'playwright-core'
import type { Figure } from './measure'
import { phone } from './phone'

const FEW = 200
const MANY = 2000
/** Px a second: a hard fling. */
const SPEED = 7200
/** A frame that takes longer is seen as a stutter. */
const STUTTER = 50
const FIRST = 1000

/** Scrolls on as a fling does until the list ends, and notes how long every frame took. */
const scrollThrough = async (speed: number) => {
  const scroller = document.querySelector('[data-route="workshop/waterfall"] .scroller')!
  const frames: { at: number; took: number }[] = []
  const start = performance.now()
  let last = start
  let took = 0
  let still = 0
  // Further goods may be on their way at the end.
  while (still < 30) {
    const before = scroller.scrollTop
    scroller.scrollTop += Math.ceil((speed * took) / 1000)
    still = scroller.scrollTop === before ? still + 1 : 0
    const now = await new Promise<number>((next) => requestAnimationFrame(next))
    took = now - last
    frames.push({ at: now - start, took })
    last = now
  }
  return frames
}

/** What a waterfall costs a slow phone: stutters while it is scrolled through, and memory as it grows. */
export async function waterfall(browser: Browser, address: string, slowed: number): Promise<Figure[]> {
  const figures: Figure[] = []
  for (const most of [FEW, MANY]) {
    const { page, session } = await phone(browser, slowed)
    await page.goto(`${address}/workshop/#/workshop/waterfall?most=${most}`)
    await page.waitForSelector('#waterfall-item-5001')
    const frames = await page.evaluate(scrollThrough, SPEED)
    if (most === MANY) {
      const slow = frames.filter(({ at, took }) => at > FIRST && Math.round(took) > STUTTER)
      const longest = Math.max(...slow.map(({ took }) => took), 0)
      figures.push({
        name: `Frames over ${STUTTER} ms while scrolling through ${MANY} cards`,
        value: `${slow.length} of ${frames.length}${longest ? `, longest ${Math.round(longest)} ms` : ''}`,
        aim: '0',
      })
    }
    await session.send('HeapProfiler.collectGarbage')
    const { metrics } = await session.send('Performance.getMetrics')
    const metric = (name: string) => metrics.find((each) => each.name === name)!.value
    figures.push({
      name: `Memory and elements after ${most} cards`,
      value: `${(metric('JSHeapUsedSize') / 1e6).toFixed(1)} MB, ${metric('Nodes')}`,
    })
    await page.context().close()
  }
  return figures
}
