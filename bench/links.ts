import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import type { Browser } from 'playwright-core'
import { ms, RUNS } from './drawn'
import type { Figure, Serve } from './measure'
import { phone } from './phone'

/** A slow 4G line. */
const LINE = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 750_000 / 8,
}

const LINKS = [
  {
    name: 'A shared goods page in a new browser, until its picture stands',
    url: '#/pages/goods/goods-detail/index?id=5001',
    within: '.gallery',
    aim: '< 2200 ms',
  },
  { name: 'The same for the home page', url: '', within: '.hot', aim: '< 1900 ms' },
]

/** A Mac's `openssl` can't print the key, so it goes into a file, with the certificate below it. */
const FILE = 'node_modules/.cache/shop-bench.pem'

/** For a web server on this machine. Browsers speak HTTP/2 only over TLS. */
function ownCertificate() {
  const options = `req -x509 -newkey rsa:2048 -nodes -keyout ${FILE} -out ${FILE} -subj /CN=localhost -days 1`
  execFileSync('openssl', options.split(' '), { stdio: 'ignore' })
  return readFileSync(FILE, 'utf8')
}

/** What people download who follow a link without having the app. */
export async function links(browser: Browser, serve: Serve): Promise<Figure[]> {
  const { address } = await serve({ certificate: ownCertificate() })
  const figures: Figure[] = []
  for (const { name, url, within, aim } of LINKS) {
    const times: number[] = []
    for (let run = 0; run < RUNS; run++) {
      const { page, session } = await phone(browser)
      await session.send('Network.enable')
      await session.send('Network.emulateNetworkConditions', LINE)
      await page.goto(`${address}/${url}`)
      times.push(
        await page.evaluate(
          (selector) =>
            new Promise<number>((stands) => {
              new PerformanceObserver((list) => {
                const paints = list.getEntries() as (PerformanceEntry & { element?: Element })[]
                const found = paints.find(({ element }) => element?.closest(selector))
                if (found) stands(found.startTime)
              }).observe({ type: 'largest-contentful-paint', buffered: true })
            }),
          within,
        ),
      )
      await page.context().close()
    }
    figures.push({ name, value: ms(times), aim })
  }
  return figures
}
