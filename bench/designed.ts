import type { Browser } from 'playwright-core'
import { microPages } from '../demo/design/micro-pages'
import { designPage } from '../tests/phone'
import { ms, noteBlocks, RUNS, untilDrawn } from './drawn'
import type { Figure, Serve } from './measure'
import { phone } from './phone'

const SIZES = [10, 100]
const FLOOR = microPages[0]

/** A shop's page, made so long by repeating what stands under its bar. */
function lengthened(length: number) {
  const [bar, ...rest] = FLOOR.pageComponent!.componentsList!
  return [bar, ...Array.from({ length: length - 1 }, (_, index) => rest[index % rest.length])]
}

/**
 * Taps a category tab and checks every frame until its page is complete. A frame counts as a flash if it shows the
 * skeleton, or lacks the banner or a picture of the first block.
 */
const watchSwap = async (tab: string) => {
  const page = document.querySelector('[data-route="pages/home/index"]')!
  const start = performance.now()
  page.querySelector<HTMLElement>(tab)!.click()
  let [flashes, took] = [0, 0]
  while (!took || performance.now() < start + took + 300) {
    await new Promise((next) => requestAnimationFrame(next))
    const banner = page.querySelector<HTMLImageElement>('.hot > img')
    const pictures = [banner, ...page.querySelectorAll<HTMLImageElement>('#image-list-item-0 img')]
    if (page.querySelector('.skeleton') || pictures.some((picture) => !picture?.naturalWidth)) flashes++
    if (!took && page.querySelector('#image-list-item-0')) took = performance.now() - start
  }
  return { flashes, took }
}

/** How much longer a long designed page takes to open, and whether a change of category flashes. */
export async function designedPages(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address } = await serve()
  const openings = SIZES.map((): number[] => [])
  const swaps: { flashes: number; took: number }[] = []

  for (let run = 0; run < RUNS; run++) {
    const { page } = await phone(browser)
    await page.addInitScript(noteBlocks)
    await page.goto(address)
    await page.waitForTimeout(2000)

    // The first opening only fetches the page's files.
    for (const [turn, size] of [SIZES[0], ...SIZES].entries()) {
      await designPage(page, Number(FLOOR.id), lengthened(size))
      const took = await untilDrawn(page, 'pages/micro-page/index', '#nav-button-0-0-0')
      openings[turn - 1]?.push(took)
      await page.waitForTimeout(500)
      await page.goBack()
      await page.waitForTimeout(700)
    }

    await page.unrouteAll()
    swaps.push(await page.evaluate(watchSwap, '#category-nav-2'))
    await page.context().close()
  }

  return [
    {
      name: `From a tap to a page of ${SIZES.join(' and of ')} blocks`,
      value: openings.map(ms).join(', '),
      aim: 'the same',
    },
    { name: 'From a tap on a category tab to its blocks', value: ms(swaps.map(({ took }) => took)) },
    {
      name: `Frames that flash in ${RUNS} category swaps`,
      value: String(swaps.reduce((sum, { flashes }) => sum + flashes, 0)),
      aim: '0',
    },
  ]
}
