import { chromium, type Browser } from 'playwright-core'
import sharp from 'sharp'
import { loadEnv } from 'vite'
import { signIn } from '../bench/phone'
import type { StoreEnv } from '../demo/routes'
import { serveShop } from '../demo/serve'
import { sawAdvert } from '../tests/phone'
import { buildApp } from './build-app.js'
import { findChromium } from './chromium.js'

const FOLDER = 'node_modules/.cache/shop-screenshots'
const PHONE = { width: 390, height: 844 }
const GAP = 24

/** Each page is ready once it shows its text. */
const SCREENS = [
  { url: '/pages/home/index', text: '美妆馆' },
  { url: '/pages/goods/goods-detail/index?id=5001', text: '立即购买' },
  { url: '/pages/shopping-cart/index', text: '青禾美妆馆' },
  { url: '/pages/coupon/coupon-centre/index', text: '立即领取' },
  { url: '/pages/tab-personal/index', text: '金卡会员' },
]

const ROUNDED = Buffer.from(
  `<svg width="${PHONE.width}" height="${PHONE.height}"><rect width="100%" height="100%" rx="20"/></svg>`,
)

/** Runs in the browser. Lazy pictures out of sight would never load, so all are made eager. */
const loadPictures = () =>
  Promise.allSettled([...document.images].map((image) => Object.assign(image, { loading: 'eager' }).decode()))

async function capture(browser: Browser, url: string, text: string, user: { thirdSession?: string }) {
  const page = await browser.newPage({ viewport: PHONE, isMobile: true, reducedMotion: 'reduce' })
  await page.addInitScript(sawAdvert)
  await signIn(page, user)
  await page.goto(url)
  await page.getByText(text).filter({ visible: true }).first().waitFor()
  // Blocks go on mounting and fetching after the first text shows.
  await page.waitForTimeout(2000)
  await page.evaluate(loadPictures)
  const screenshot = await page.screenshot({ animations: 'disabled' })
  await page.close()
  return sharp(screenshot)
    .composite([{ input: ROUNDED, blend: 'dest-in' }])
    .toBuffer()
}

/** Builds the app and writes the README's picture: five pages, as the demo store's first member sees them. */
export async function writeScreenshotRow(file: string) {
  await buildApp(FOLDER)
  const shop = await serveShop(FOLDER, loadEnv('demo', process.cwd()) as unknown as StoreEnv)
  const { members } = shop.store.state
  const user = members.signIn(members.first)
  const browser = await chromium.launch({ executablePath: findChromium() })

  try {
    const phones = []
    for (const [index, { url, text }] of SCREENS.entries()) {
      const input = await capture(browser, `${shop.address}/#${url}`, text, user)
      phones.push({ input, left: GAP + index * (PHONE.width + GAP), top: GAP })
    }
    const width = GAP + SCREENS.length * (PHONE.width + GAP)
    await sharp({ create: { width, height: PHONE.height + 2 * GAP, channels: 3, background: '#dcdce2' } })
      .composite(phones)
      .webp({ quality: 85, smartSubsample: true })
      .toFile(file)
    console.log(`Wrote ${file}`)
  } finally {
    await browser.close()
    shop.close()
  }
}
