import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { Success } from '@/api/records/result'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  choose,
  confirm,
  follow,
  hold,
  loseResponse,
  press,
  refuseOnce,
  respondOnce,
  sees,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

/* A price on screen counts on the coupon 713, which takes 25 yuan off a T-shirt. */

const shop = useShop()
const COUPON = '713'
const GOODS = '/pages/goods/goods-detail/index?id=5102'

const buyer = () => shop.store.state.members.first
const copy = () => shop.store.state.coupons.copyOf(buyer(), COUPON)

beforeEach(() => {
  const { carts, coupons } = shop.store.state
  coupons.take(buyer(), COUPON)
  carts.add(buyer(), '510201')
})

/** The coupon's record as another server may send it. */
type Shown = (copyId: string) => object | null | undefined
const NO_COPY: Shown = () => undefined
const OLDER_COPY: Shown = () => ({ id: '1', couponId: COUPON, status: '1' })
const SPENT: Shown = (id) => ({ id, couponId: COUPON, status: '1' })

async function open(address: string, shown: Shown) {
  const page = await shop.open(address, { signedIn: true })
  const id = copy()?.id ?? ''
  await page.route(`**/couponinfo/${COUPON}*`, async (route) => {
    const response = await route.fetch()
    const { data, ...result } = (await response.json()) as Success<object>
    return route.fulfill({ json: { ...result, data: { ...data, couponUser: shown(id) } } })
  })
  return page
}

/** All that dialogs and toasts have said. */
const watchWords = (page: Page) =>
  page.evaluate(() => {
    const said: string[] = []
    Object.assign(window, { said })
    const overlays = document.querySelector('#overlays')!
    new MutationObserver(() => said.push((overlays as HTMLElement).innerText)).observe(overlays, {
      childList: true,
      subtree: true,
    })
  })
const wordsOf = (page: Page) => page.evaluate(() => (window as unknown as { said: string[] }).said.join())

const settle = async (page: Page) => {
  await top(page).locator('.swipe-row', { hasText: 'T恤' }).getByRole('checkbox').tap()
  await sees(page, /共减/)
  await tap(page, '结算')
}

test.each([
  ['names no copy', NO_COPY],
  ['names an older copy', OLDER_COPY],
])('the coupon that the buyer holds is used though its record %s', async (_what, shown) => {
  const page = await open(GOODS, shown)
  await watchWords(page)
  const claims = watchBodies(page, '/couponuser')
  const pricings = watchBodies(page, 'orderGenerate')
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  await press(top(page).getByRole('button', { name: '月白' }))
  await expect
    .poll(() => pricings.at(-1))
    .toMatchObject({ couponIds: [COUPON], singleSpu: { skuId: '510204' } })

  const cart = await open('/pages/shopping-cart/index', shown)
  await watchWords(cart)
  await settle(cart)
  await arrives(cart, `order-confirm/index?couponId=${COUPON}`)
  expect((await wordsOf(page)) + (await wordsOf(cart))).not.toMatch(/优惠券|领取/)
  expect(claims).toEqual([])
})

test('a held coupon is not offered while the list of coupons is late, and one that was used long ago is', async () => {
  const detail = `/pages/coupon/coupon-detail/index?id=${COUPON}&toUse=true&couponUser=`
  const page = await open(GOODS, () => null)
  await hold(page, '**/couponuser/page*')
  await follow(page, detail + encodeURIComponent(JSON.stringify(copy())))
  await sees(page, '已领取，去使用')

  shop.store.state.coupons.use(buyer(), copy()!.id)
  const later = await open(GOODS, OLDER_COPY)
  await follow(later, `${detail}null`)
  await sees(later, '立即领取')

  const offer = { ...shop.store.state.coupons.offer(COUPON), couponUser: OLDER_COPY('') }
  await respondOnce(later, '**/couponinfo/page?*', { code: 0, data: { records: [offer] } })
  await follow(later, '/pages/coupon/coupon-list/index')
  await tap(later, '立即领取')
  await sees(later, '已领取，去使用')
})

test.each([
  ['says so', SPENT],
  ['names no copy any more', NO_COPY],
])(
  'a coupon that another phone has used, and whose record %s, is received anew, or said to be missing',
  async (_what, shown) => {
    const { coupons } = shop.store.state
    const page = await open(GOODS, shown)
    const cart = await open('/pages/shopping-cart/index', shown)
    await top(cart).locator('.swipe-row', { hasText: 'T恤' }).getByRole('checkbox').tap()
    await sees(cart, /共减/)
    const pricings = watchBodies(page, 'orderGenerate')

    coupons.use(buyer(), copy()!.id)
    coupons.offer(COUPON).stock = 0
    await tap(cart, '结算')
    await choose(cart, '继续结算将不使用这张优惠券', '留在此页')
    await tap(page, '立即购买')
    await expect.poll(() => pricings.at(-1)).toMatchObject({ couponIds: [] })
    await tap(page, '关闭')

    coupons.offer(COUPON).stock = 9
    await tap(cart, '结算')
    await arrives(cart, `order-confirm/index?couponId=${COUPON}`)
    expect(copy()).toBeDefined()
  },
)

test('a coupon that was received for one colour counts for the next one, too', async () => {
  shop.store.state.coupons.use(buyer(), copy()!.id)
  const page = await open(GOODS, NO_COPY)
  const pricings = watchBodies(page, 'orderGenerate')
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  await press(top(page).getByRole('button', { name: '月白' }))
  await expect
    .poll(() => pricings.at(-1))
    .toMatchObject({ couponIds: [COUPON], singleSpu: { skuId: '510204' } })
})

test('a coupon that the price does not know yet counts after a lost response and a refused order', async () => {
  shop.store.state.coupons.use(buyer(), copy()!.id)
  const page = await open(GOODS, NO_COPY)
  const pricings = watchBodies(page, 'orderGenerate')
  await loseResponse(page, '**/mallapi/couponuser')
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  await refuseOnce(page, '**/orderSubGeneral')
  await press(top(page).locator('[data-name=立即支付]'))
  await confirm(page, '暂时不能办理')
  await press(top(page).getByRole('button', { name: '月白' }))
  await expect
    .poll(() => pricings.at(-1))
    .toMatchObject({ couponIds: [COUPON], singleSpu: { skuId: '510204' } })
})

test('a purchase that begins while another one receives the coupon sends no second request', async () => {
  const { coupons } = shop.store.state
  coupons.use(buyer(), copy()!.id)
  const page = await shop.open(GOODS, { signedIn: true })
  const claims = watchBodies(page, '/couponuser')
  const release = await hold(page, '**/mallapi/couponuser')
  await tap(page, '立即购买')
  await expect.poll(() => claims.length).toBe(1)
  await tap(page, '关闭')
  await tap(page, /种分类可选/)
  await page.locator('#toOrderDetail').tap()
  release()
  await arrives(page, `order-confirm/index?couponId=${COUPON}`)
  expect(claims).toHaveLength(1)
})
