import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { designPage } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { follow, respondOnce, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

/** Runs in the browser. The contrast of a title on its bar, as audits calculate it. */
function contrast(title: Element) {
  const luminance = (colour: string) => {
    const [red, green, blue] = colour.match(/\d+/g)!.map((part) => {
      const share = Number(part) / 255
      return share > 0.04045 ? ((share + 0.055) / 1.055) ** 2.4 : share / 12.92
    })
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05
  }
  const text = luminance(getComputedStyle(title).color)
  const { backgroundColor } = getComputedStyle(title.closest('header')!)
  // A bar without a colour would stand on the pale page.
  const ground = luminance(backgroundColor === 'rgba(0, 0, 0, 0)' ? 'rgb(255, 255, 255)' : backgroundColor)
  return Math.max(text / ground, ground / text)
}

/** Runs before the app starts: the phone has a status bar, and pages reach under it. */
async function addStatusBar(tab: Page) {
  const session = await tab.context().newCDPSession(tab)
  await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 24 } })
}

const statusStyles = (page: Page) => nativeSide(page).calls('SystemBars', 'setStyle')

test.each([
  ['white', 'LIGHT'],
  ['gradual-blue', 'DARK'],
  ['orange', 'DARK'],
  ['unheard-of', 'DARK'],
])("with the theme's colour %s the title and the status bar can be read", async (backgroundColor, style) => {
  async function before(tab: Page) {
    await addStatusBar(tab)
    await respondOnce(tab, '**/mallapi/thememobile', {
      code: 0,
      data: { backgroundColor, themeColor: 'red' },
    })
  }
  const page = await shop.open('/pages/goods/goodsrules/goodsrules', { phone: 'android', before })
  // Until the theme has come, the bar has the usual colour.
  const title = top(page).locator(`.bg-${backgroundColor}`).getByRole('heading', { name: '礼品卡规则' })
  await expect.poll(() => title.evaluate(contrast)).toBeGreaterThan(4.5)
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style })
})

test('the text of the status bar changes only with the bar under it', async () => {
  const page = await shop.open('/pages/order/order-list/index', {
    phone: 'android',
    signedIn: true,
    before: addStatusBar,
  })
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'DARK' })
  const earlier = statusStyles(page).length
  await follow(page, '/pages/user/user-address/list/index')
  await sees(page, '新建收货地址')
  expect(statusStyles(page)).toHaveLength(earlier)

  // The map reaches under the status bar.
  await follow(page, '/pages/user/user-address/form/index')
  await tap(page, '定位')
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'LIGHT' })
  await tap(page, '关闭')
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'DARK' })

  // A bank's page has a coloured bar until its address is known, and then a white one.
  await follow(page, '/pages/wallet/pay/index')
  await top(page).locator('iframe').waitFor()
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'LIGHT' })

  // Pictures are shown on black.
  await follow(page, '/pages/goods/goods-detail/index?id=5002')
  await page.getByLabel('查看商品图片1').tap()
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'DARK' })
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'LIGHT' })

  // Games have a white arrow on their own dark pictures, and designers choose dark bars.
  const dark = [
    'activity/lottery/index?id=9',
    'jigsaw/myprizes',
    'activity/audio-game/index',
    'micro-page/index?id=2008',
    'micro-page/index?id=1',
  ]
  const black = { componentName: 'headdivComponent', data: { title: '夜场', backgroundColor: 'bg-black' } }
  await designPage(page, 1, [black])
  for (const path of dark) {
    await follow(page, `/pages/${path}`)
    await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'DARK' })
    await follow(page, '/pages/goods/goods-detail/index?id=5002')
    await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'LIGHT' })
  }
})

test('a theme that arrives while a picture fills the screen changes the bar below, not the text above', async () => {
  let arrive = () => {}
  const arrived = new Promise<void>((resolve) => (arrive = resolve))
  const white = { code: 0, data: { backgroundColor: 'white', themeColor: 'red' } }
  async function before(tab: Page) {
    await addStatusBar(tab)
    await tab.route('**/mallapi/thememobile', (route) => arrived.then(() => route.fulfill({ json: white })))
  }
  const page = await shop.open('/pages/user/user-qrcode/index', { phone: 'android', signedIn: true, before })
  await tap(page, '预览二维码')
  const close = page.getByRole('button', { name: '关闭' })
  await close.waitFor()
  arrive()
  await top(page).locator('.page-bar .bg-white').waitFor()
  expect(statusStyles(page)).toMatchObject([{ style: 'DARK' }])
  await close.tap()
  await expect.poll(() => statusStyles(page).at(-1)).toMatchObject({ style: 'LIGHT' })
})
