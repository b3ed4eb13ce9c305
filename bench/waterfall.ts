import type { Browser } from 'playwright-core'
import type { Figure, Serve } from './measure'
import { memoryOf } from './memory'
import { phone } from './phone'
import { scrollThrough, stutters } from './scrolling'

const FEW = 200
const MANY = 2000

/** What a waterfall costs a slow phone: stutters while it is scrolled through, and memory as it grows. */
export async function waterfall(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address } = await serve()
  const figures: Figure[] = []
  for (const most of [FEW, MANY]) {
    const { page, session } = await phone(browser)
    await page.goto(`${address}/workshop/#/workshop/waterfall?most=${most}`)
    await page.waitForSelector('#waterfall-item-5001')
    const frames = await page.evaluate(scrollThrough)
    if (most === MANY) {
      figures.push({ name: `Slow frames in a waterfall of ${MANY} cards`, value: stutters(frames), aim: '0' })
    }
    figures.push({ name: `Memory after ${most} cards`, value: await memoryOf(session) })
    await page.context().close()
  }
  return figures
}
