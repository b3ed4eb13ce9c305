import type { Browser, Page } from 'playwright-core'
import { ms, RUNS } from './drawn'
import type { Figure, Serve, Shop } from './measure'
import { memoryOf } from './memory'
import { phone, signIn } from './phone'
import { scrollThrough, stutters } from './scrolling'

const TOP = '.page-view.on-top'
const GOODS = '/pages/goods/goods-detail/index'
const CART_LINES = 50
const BIG_GOODS = '5999'

interface Step {
  /** The control to tap: a selector, and which of its matches. */
  tap: string
  index?: number
  /** Ends when the top page has this element (loaded, if it is a picture); without it, at the next frame. */
  until?: string
}

/** Milliseconds from a tap to the frame that shows its result, less the time spent waiting for responses. */
const timeOf = (page: Page, step: Step) =>
  page.evaluate(
    async ([top, { tap, index = 0, until }]) => {
      // A message arrives right after the frame; a timer would queue behind the app's own timers.
      const { port1, port2 } = new MessageChannel()
      const frame = () =>
        new Promise((next) => {
          port1.onmessage = next
          requestAnimationFrame(() => port2.postMessage(0))
        })
      const stands = (element: Element | null) =>
        element instanceof HTMLImageElement ? element.complete : element
      performance.clearResourceTimings()
      const start = performance.now()
      document.querySelectorAll<HTMLElement>(`${top} ${tap}`)[index].click()
      do {
        if (performance.now() > start + 10_000) throw new Error(`No ${until} after a tap on ${tap}`)
        await frame()
      } while (until && !stands(document.querySelector(`${top}${until}`)))
      const end = performance.now()

      let waited = 0
      let covered = start
      for (const call of performance.getEntriesByType('resource') as PerformanceResourceTiming[]) {
        if (call.initiatorType !== 'fetch' || call.responseEnd > end) continue
        waited += Math.max(0, call.responseEnd - Math.max(call.requestStart, covered))
        covered = Math.max(covered, call.responseEnd)
      }
      return end - start - waited
    },
    [TOP, step] as const,
  )

/** A goods item of 200 SKUs, of which the first member's cart holds 50. */
function seed({ catalogue, carts, members }: Shop['store']['state']) {
  const values = (name: string, length: number) => Array.from({ length }, (_, n) => name + n).join('/')
  const specs = `颜色:${values('色', 20)};尺码:${values('码', 10)}`
  catalogue.add({ id: BIG_GOODS, shop: 'sport', name: '百色跑鞋', art: 'running-shoe', price: 199, specs })
  carts.of(members.first).length = 0
  for (const { id } of catalogue.get(BIG_GOODS).skus.slice(0, CART_LINES)) carts.add(members.first, id)
}

/** Makes an endpoint respond with a long list at once, built from copies of its entries. */
const lengthen = (page: Page, path: string, grow: (data: never) => void) =>
  page.route(`**/${path}?*`, async (route) => {
    const json = await (await route.fetch()).json()
    if (/[?&](current=1|start=0)(&|$)/.test(route.request().url())) grow(json.data as never)
    await route.fulfill({ json })
  })

const copies = <Entry>(entries: Entry[], length: number, copy: (entry: Entry, id: string) => Entry) =>
  Array.from({ length }, (_, index) => copy(entries[index % entries.length], `copy-${index}`))

/** The steps from a goods card to a priced checkout, and the long lists on that road. */
export async function purchase(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address, store } = await serve()
  const { state } = store
  seed(state)
  const { page, session } = await phone(browser)
  await signIn(page, state.members.signIn(state.members.first))

  async function open(url: string, shown: string) {
    await page.goto('about:blank')
    await page.goto(`${address}/#${url}`)
    await page.waitForSelector(`${TOP} ${shown}`)
    // The app prefetches the goods page and checkout in the seconds after its launch.
    await page.waitForTimeout(3500)
  }

  async function repeat(
    times: number,
    step: (run: number) => Step,
    { back = false, before = async () => {} } = {},
  ) {
    const took: number[] = []
    for (let run = 0; run < times; run++) {
      await before()
      took.push(await timeOf(page, step(run)))
      await page.waitForTimeout(400)
      if (back) await page.goBack().then(() => page.waitForTimeout(500))
    }
    return ms(took)
  }

  const CARD = '[data-name="商品详情点击"]'
  const SEARCH = '/pages/goods/goods-list/index?name=礼盒'
  const toGoods = () => ({ tap: CARD, until: '[data-route*="goods-detail"]:has(h1) .gallery img' })
  await open(SEARCH, CARD)
  const goodsPage = await repeat(3, toGoods, { back: true })
  const heapAfterFew = await memoryOf(session)
  await repeat(27, toGoods, { back: true })
  const heapAfterMany = await memoryOf(session)

  await open(`${GOODS}?id=${BIG_GOODS}`, 'h1')
  await page.getByRole('button', { name: '加入购物车' }).first().tap()
  await page.waitForSelector('.values button')
  await page.waitForTimeout(600)
  const choice = await repeat(RUNS, (run) => ({ tap: '.values button', index: run + 1 }))

  const TICK = '.swipe-row [role=checkbox]'
  await open('/pages/shopping-cart/index', TICK)
  while ((await page.locator(TICK).count()) < CART_LINES) await page.evaluate(scrollThrough)
  const tick = await repeat(RUNS, (index) => ({ tap: TICK, index }))
  /** A second after it is uncovered, the cart reloads with no line ticked. */
  async function tickAgain() {
    await page.waitForTimeout(1500)
    if (await page.locator(`${TICK}[aria-checked=true]`).count()) return
    await repeat(RUNS, (index) => ({ tap: TICK, index }))
  }
  const checkout = await repeat(
    RUNS,
    () => ({ tap: '.bottom-bar .is-primary', until: '[data-route*="order-confirm"] .bottom-bar' }),
    { back: true, before: tickAgain },
  )

  await lengthen(page, 'getSearchList', ({ result }: { result: { items: { goodsInfo: object }[] } }) => {
    result.items = copies(result.items, 2000, ({ goodsInfo }, id) => ({ goodsInfo: { ...goodsInfo, id } }))
  })
  await open(SEARCH, CARD)
  const results = stutters(await page.evaluate(scrollThrough))

  await lengthen(page, 'orderinfo/page', (data: { records: object[] }) => {
    data.records = copies(data.records, 500, (order, id) => ({ ...order, id }))
  })
  await open('/pages/order/order-list/index', '.frame')
  const orders = stutters(await page.evaluate(scrollThrough))
  await page.context().close()

  return [
    { name: 'From a goods card to its picture and price', value: goodsPage, aim: '< 200 ms' },
    { name: 'From the cart to a priced checkout', value: checkout, aim: '< 200 ms' },
    { name: `A tick in a cart of ${CART_LINES} lines`, value: tick, aim: '< 50 ms' },
    { name: 'A choice among 200 SKUs', value: choice, aim: '< 50 ms' },
    { name: 'Slow frames in a search result of 2,000 goods', value: results, aim: '0' },
    { name: 'Slow frames in a list of 500 orders', value: orders, aim: '0' },
    {
      name: 'Memory after 3 and after 30 goods pages',
      value: `${heapAfterFew}; ${heapAfterMany}`,
      aim: 'the same',
    },
  ]
}
