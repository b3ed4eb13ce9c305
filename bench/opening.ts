import { gzipSync } from 'node:zlib'
import type { Browser, Page } from 'playwright-core'
import { median, ms, noteBlocks, RUNS, untilDrawn } from './drawn'
import type { Figure, Serve, Shop } from './measure'
import { phone, signIn } from './phone'

/** The way to the server and back over a phone's network, in ms. */
const DISTANCE = 100

/** What the start costs, and how soon the app and its next page are there. */
export async function opening(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address } = await serve()
  return [
    ...(await loaded(browser, address)),
    ...(await openings(browser, await serve({ distance: DISTANCE }))),
    ...(await taps(browser, address)),
  ]
}

/** The files that are requested before the home page's banner is on screen, compressed. */
async function loaded(browser: Browser, address: string): Promise<Figure[]> {
  const { page } = await phone(browser, 1)
  await page.addInitScript(noteBlocks)
  await page.goto(address)
  await page.waitForFunction(() => performance.getEntriesByName('drawn pages/home/index').length)
  const files = await page.evaluate(() => {
    const [drawn] = performance.getEntriesByName('drawn pages/home/index')
    const early = performance
      .getEntriesByType('resource')
      .filter(({ startTime }) => startTime < drawn.startTime)
    return early.map(({ name }) => name)
  })
  const sizes = { js: 0, css: 0 }
  for (const file of files) {
    const kind = file.split('.').at(-1) as keyof typeof sizes
    if (kind in sizes) sizes[kind] += gzipSync(await (await page.request.get(file)).body()).length
  }
  await page.context().close()
  const kB = (size: number) => `${(size / 1000).toFixed(2)} kB`
  return [
    { name: 'JavaScript until the home page stands', value: kB(sizes.js), aim: '< 90 kB' },
    { name: 'CSS until the home page stands', value: kB(sizes.css) },
  ]
}

/** The least that any app needs: a static page with the home tab's banner and a line of Chinese text. */
async function openStaticPage(browser: Browser, address: string, banner: string) {
  const { page } = await phone(browser)
  const body = `<!doctype html><meta name="viewport" content="width=device-width">
    <div data-route="static"><p>青禾百货，新年礼遇季</p><div class="hot"><img width="366" src="${banner}"></div></div>`
  await page.route('**/static', (route) => route.fulfill({ body, contentType: 'text/html; charset=utf-8' }))
  await page.addInitScript(noteBlocks)
  await page.goto(`${address}/static`)
  await page.waitForFunction(() => performance.getEntriesByName('drawn static').length)
  const time = await page.evaluate(() => performance.getEntriesByName('drawn static')[0].startTime)
  await page.context().close()
  return time
}

const HOME = 'pages/home/index'

/** When the banner is on screen, and no skeleton covers it any more. */
async function bannerStands(page: Page) {
  const banner = `drawn ${HOME}`
  await page.waitForFunction(
    (name) => performance.getEntriesByName(name).length && !document.querySelector('.page-view .skeleton'),
    banner,
  )
  return page.evaluate((name) => {
    const marks = [name, 'uncovered'].flatMap((each) => performance.getEntriesByName(each))
    return Math.max(...marks.map(({ startTime }) => startTime))
  }, banner)
}

/** From opening the app to the painted banner, the server being as far away as on a phone's network. */
async function openings(browser: Browser, shop: Shop): Promise<Figure[]> {
  const { members } = shop.store.state
  const times = { static: [], guest: [], member: [] } as Record<'static' | 'guest' | 'member', number[]>
  const later = { guest: [], member: [] } as Record<'guest' | 'member', number[]>

  for (let run = 0; run < RUNS; run++) {
    for (const who of ['guest', 'member'] as const) {
      const { page } = await phone(browser)
      await page.addInitScript(noteBlocks)
      if (who === 'member') await signIn(page, members.signIn(members.first))
      for (const found of [times[who], later[who]]) {
        await page.goto(shop.address)
        found.push(await bannerStands(page))
        await page.waitForTimeout(2500)
        if (found === later.guest) {
          const banner = await page.locator('.hot > img[src*="/banners/"]').first().getAttribute('src')
          times.static.push(await openStaticPage(browser, shop.address, banner!))
        }
        await page.goto('about:blank')
      }
      await page.context().close()
    }
  }

  const ratio = (found: number[]) =>
    `${ms(found)}, ${(median(found) / median(times.static)).toFixed(1)} × static`
  return [
    { name: `Opening a static page, its picture ${DISTANCE} ms away`, value: ms(times.static) },
    ...(['guest', 'member'] as const).flatMap((who) => [
      {
        name: `A ${who}'s first start, until the banner is painted`,
        value: ratio(times[who]),
        aim: '2.8 × static',
      },
      { name: `A ${who}'s later start`, value: ratio(later[who]), aim: '2.2 × static' },
    ]),
  ]
}

async function taps(browser: Browser, address: string): Promise<Figure[]> {
  const again: number[] = []
  const first: number[] = []
  for (let run = 0; run < RUNS; run++) {
    const { page } = await phone(browser)
    await page.addInitScript(noteBlocks)
    await page.goto(address)
    await page.waitForTimeout(3500)
    const tapped = `[data-route="${HOME}"] #nav-button-0-0-0`
    const opened = 'pages/micro-page/index'
    first.push(await untilDrawn(page, opened, tapped))
    await page.waitForTimeout(500)
    await page.goBack()
    await page.waitForTimeout(1000)
    again.push(await untilDrawn(page, opened, tapped))
    await page.context().close()
  }
  return [
    { name: 'From a tap to the next page, first time', value: ms(first), aim: '< 150 ms' },
    { name: 'From a tap to the next page, once loaded', value: ms(again), aim: '< 100 ms' },
  ]
}
