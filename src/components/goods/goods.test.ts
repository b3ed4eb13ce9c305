import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { h, nextTick, reactive, shallowRef } from 'vue'
import type { GoodsSpu } from '@/api/records/goods'
import DivGoodsRow from '@/components/blocks/goods-row/DivGoodsRow.vue'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { updateData } from '@/store/store'
import { saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages, standAtDepth } from '../../../tests/pages'
import GoodsCard from './GoodsCard.vue'
import GoodsRow from './GoodsRow.vue'
import GoodsWaterfall from './GoodsWaterfall.vue'
import RecommendComponents from './RecommendComponents.vue'

vi.mock('@/platform/dialogs')

const HOST = '/pages/home/index'
const goods = (id: number, more: Partial<GoodsSpu> = {}): GoodsSpu => ({
  id,
  name: `商品${id}`,
  priceDown: '99.00',
  ...more,
})
const many = (count: number, from = 1) =>
  Array.from({ length: count }, (_goods, index) => goods(from + index))
const here = () => getCurrentPages().at(-1)!.fullPath
const tap = (root: Element, selector: string, index = 0) =>
  root.querySelectorAll<HTMLElement>(selector)[index].click()

beforeEach(() => {
  updateData({ isPhone: true, multipleView: 2, windowWidth: 390 })
  standAllPages()
  reLaunch(HOST)
})
afterEach(unmountLast)

test('cards stand whatever their goods lack', () => {
  const poor = [
    { id: 1, name: '' },
    goods(2, { estimatedPriceVo: {}, goodsMarkInfoVo: { angleMarkUrl: null }, skus: [] }),
  ]
  const kinds = [
    [GoodsCard, {}],
    [GoodsRow, {}],
    [GoodsRow, { actType: '2' }],
    [GoodsRow, { pageType: 'retailStoreMy', goodsListType: 'goodsrank' }],
    [GoodsWaterfall, {}],
  ] as const
  for (const [component, props] of kinds) {
    const { root } = mount(component, { ...props, goodsList: poor })
    expect(root.querySelectorAll('.picture img[src*="no_pic"]')).toHaveLength(2)
    expect(root.textContent).not.toMatch(/undefined|NaN|null/)
    unmountLast()
  }
})

test('a screen reader reads the name of a card before its price, whose tag the shop can leave out', () => {
  const estimatedPriceVo = {
    estimatedPrice: '79.00',
    originalPrice: '99.00',
    price: '99.00',
    coupon: '20.00',
  }
  for (const component of [GoodsCard, GoodsRow, GoodsWaterfall]) {
    const { root } = mount(component, { goodsList: [goods(1, { estimatedPriceVo })] })
    expect(root.querySelector('.picture .tag')).not.toBeNull()
    expect(root.querySelector('[role=link]')!.textContent.trim()).toMatch(/^商品1/)
    unmountLast()

    const silent = mount(component, { goodsList: [goods(1, { estimatedPriceVo, showDiscount: 0 })] })
    expect(silent.root.querySelector('.picture .tag')).toBeNull()
    unmountLast()
  }
})

test('all amounts of a price tag have two decimals or none', () => {
  const estimatedPriceVo = { estimatedPrice: 89.9, originalPrice: 129, coupon: '10.00', discountPrice: 29.1 }
  const { root } = mount(GoodsRow, { goodsList: [goods(1, { estimatedPriceVo })] })
  const amounts = root.querySelector('.picture .tag')!.textContent.match(/[\d.]+/g)
  expect(amounts).toEqual(['89.90', '129', '39.10'])
})

test('a row opens its goods with the first variant, a ranked one by the id of its goods', () => {
  const skus = [{ id: 77 }]
  const { root } = mount(GoodsRow, { goodsList: [goods(5, { skus })] })
  tap(root, '#toPage')
  expect(here()).toBe(
    `/pages/goods/goods-detail/index?id=5&skuId=77&source_module=${encodeURIComponent('商品单行列表')}`,
  )
  unmountLast()

  const ranked = mount(GoodsRow, { goodsListType: 'goodsrank', goodsList: [{ ...goods(5), spuId: 9 }] })
  tap(ranked.root, '#toPage')
  expect(here()).toContain('?id=9&source_module')
})

test('with ten pages open a tap replaces the last one', () => {
  standAtDepth(10)
  const { root } = mount(GoodsWaterfall, { goodsList: [goods(5)] })
  tap(root, '#waterfall-item-5')
  expect(here()).toBe(`/pages/goods/goods-detail/index?id=5&source_module=${encodeURIComponent('瀑布流')}`)
  expect(getCurrentPages()).toHaveLength(10)
})

test('a tap on the cart adds the goods and stays; points goods and cards to design have no cart in a grid', async () => {
  const sent = useBackend({ '/mallapi/shoppingcart/defaultAdd': { code: '0', data: 5 } })
  const added = vi.fn()
  const goodsList = [goods(1), goods(2, { spuType: '3' }), goods(3, { spuCode: 'diy', productType: 2 })]
  const props = { goodsList, showCart: true, onOnCaetAnimation: added }

  const { root } = mount(GoodsCard, { ...props, cartType: 3 })
  expect(root.querySelectorAll('.add')).toHaveLength(1)
  tap(root, '.add')
  // A second tap while the request runs adds nothing.
  tap(root, '.add')
  await settled()
  expect(sent).toHaveLength(1)
  expect(JSON.parse(sent[0].body!)).toEqual({ spuId: 1, type: 3 })
  expect(added).toHaveBeenLastCalledWith('shake', 5)
  expect(here()).toBe(HOST)
  tap(root, '.make')
  expect(here()).toBe('/pages/gift/diy/create-gift-card/index?diyCardType=2')
  unmountLast()

  const rows = mount(GoodsRow, { ...props, goodsList: [...goodsList, goods(4, { spuType: '6' })] })
  expect(rows.root.querySelectorAll('#addShopCar')).toHaveLength(3)
  tap(rows.root, '#addShopCar')
  await settled()
  expect(JSON.parse(sent[1].body!)).toEqual({ spuId: 1 })
})

test('without a response to a tap on the cart its count is read again', async () => {
  saveUser({ id: 1 })
  saveToken('token')
  useBackend({
    '/mallapi/shoppingcart/defaultAdd': new Error('offline'),
    '/mallapi/shoppingcart/count': { code: 0, data: 6 },
  })
  const added = vi.fn()
  const { root } = mount(GoodsCard, { goodsList: [goods(1)], showCart: true, onOnCaetAnimation: added })
  tap(root, '.add')
  await settled()
  expect(added).toHaveBeenLastCalledWith('shake', 6)
})

test('goods that the cart refuses do not shake it', async () => {
  const sent = useBackend({ '/mallapi/shoppingcart/defaultAdd': { code: 1, msg: '库存不足' } })
  const added = vi.fn()
  const { root } = mount(GoodsCard, { goodsList: [goods(1)], showCart: true, onOnCaetAnimation: added })
  tap(root, '.add')
  await settled()
  expect(added).not.toHaveBeenCalled()
  expect(sent).toHaveLength(1)
})

test('shops found beside goods stand above a grid, and after the sixth row', async () => {
  const shop = () => h(DivGoodsRow, { value: { id: 301, name: '青禾美妆馆', goodsList: [goods(8)] } })
  const shops = async (component: typeof GoodsRow | typeof GoodsCard, count: number) => {
    const { root } = mount(() => h(component, { goodsList: many(count) }, { shops: shop }))
    await settled()
    const found = root.querySelectorAll('#goods-row-shop-link').length
    unmountLast()
    return found
  }
  expect(await shops(GoodsRow, 5)).toBe(0)
  expect(await shops(GoodsRow, 6)).toBe(1)
  expect(await shops(GoodsCard, 0)).toBe(1)
})

test('a designed row has its title, its ways to more, and draws the record that it was last given', async () => {
  const value = {
    title: '热卖',
    titleShow: '1',
    moreType: '1',
    goodsList: [goods(1)],
    background: 'bg-white',
  }
  const props = reactive({ value })
  const { root } = mount({ setup: () => () => h(DivGoodsRow, props) })
  expect(root.querySelector('.goods-row')!.className).toContain('bg-white')
  expect(root.querySelector('#goods-row-more-link')).not.toBeNull()

  props.value = { ...value, titleShow: '0', moreType: '2', goodsList: many(3) }
  await nextTick()
  expect(root.querySelector('header')).toBeNull()
  expect(root.querySelector('#goods-row-more-all-btn')).not.toBeNull()
  const third = root.querySelector<HTMLElement>('[data-name="商品行商品项3"]')!
  expect(third.dataset.content).toBe('商品行商品点击3')
  third.click()
  expect(here()).toBe(`/pages/goods/goods-detail/index?id=3&source_module=${encodeURIComponent('商品行')}`)
})

test('a card says who may buy, what an activity took off, and the place in a ranking', async () => {
  const prices = (originalPrice: unknown, estimatedPrice: unknown) =>
    ({ estimatedPriceVo: { originalPrice, estimatedPrice } }) as Partial<GoodsSpu>
  const levels = ['101', '102', '999'].map((memberLevelLimit, id) => goods(id + 1, { memberLevelLimit }))
  const { root } = mount(GoodsRow, { goodsList: levels })
  expect([...root.querySelectorAll('.badge')].map((badge) => badge.textContent!.trim())).toEqual([
    '金卡专享',
    '未知等级专享',
  ])
  unmountLast()

  const cut = [prices('100', 79.9), prices('129.00', '129.0'), prices('0.0', 99)]
  const activity = mount(GoodsRow, { actType: '2', goodsList: cut.map((more, id) => goods(id + 1, more)) })
  expect([...activity.root.querySelectorAll('.cut')].map((badge) => badge.textContent)).toEqual([
    '直降 ¥ 20.10',
  ])
  expect(activity.root.querySelector('.now')!.textContent).toBe('￥79.90')
  unmountLast()

  const ranking = mount(GoodsRow, { goodsListType: 'rank', goodsList: many(10) })
  await settled()
  const marks = [...ranking.root.querySelectorAll('.glyph b')]
  expect(marks.map((mark) => mark.classList.contains('wide'))).toEqual([...Array(9).fill(false), true])
})

const cards = (root: Element) =>
  [...root.querySelectorAll('.column')].map((column) =>
    [...column.querySelectorAll('[id^=waterfall-item-]')].map(({ id }) => id.replace('waterfall-item-', '')),
  )

test("a designed waterfall follows its block's own list and leaves its records as they are", async () => {
  const block = reactive({
    goodsList: many(2),
    isSwiper: 1,
    swiperobj: { type: 'swiper' as const, goodsList: [{ imageUrl: 'a.png' }] },
  })
  const { root } = mount(GoodsWaterfall, { newData: block })
  expect(cards(root)).toEqual([['2'], ['1']])
  expect(root.querySelectorAll('[id^=swiper-item]')).toHaveLength(1)

  block.goodsList.push(...many(2, 3))
  await settled()
  expect(cards(root)).toEqual([
    ['2', '4'],
    ['1', '3'],
  ])
  expect(block.goodsList[0]).toEqual(goods(1))

  block.swiperobj = { type: 'swiper', goodsList: [] }
  await settled()
  expect(cards(root)).toEqual([
    ['1', '3'],
    ['2', '4'],
  ])
})

test('recommendations come when they may, grow, and end with the first failure', async () => {
  const responses = [
    { code: 0, data: [] },
    { code: 90003, msg: '系统繁忙' },
    { code: 0, data: many(2) },
    { code: 0, data: many(1, 3) },
    { code: 1, msg: '服务繁忙' },
  ]
  const sent = useBackend({ '/mallapi/ar/getRecommendList': () => responses.shift()! })
  const heard = vi.fn()
  const props = reactive({ canLoad: false, itemId: 9, count: 50, onGetGoodsRecom: heard })
  const recommend = shallowRef<InstanceType<typeof RecommendComponents>>()
  const { root } = mount({ setup: () => () => h(RecommendComponents, { ...props, ref: recommend }) })
  await settled()
  expect(sent).toHaveLength(0)

  // After an empty response, no more are asked for.
  props.canLoad = true
  await settled()
  expect(sent.map(({ query }) => query)).toEqual([{ sceneId: 'sy101', itemId: '9', returnCount: '50' }])
  expect(heard).toHaveBeenLastCalledWith([])

  for (let batch = 0; batch < 3; batch++) await recommend.value!.getGoodsRecom()
  await recommend.value!.loadMoreGoodsRecom()
  await settled()
  expect(cards(root)).toEqual([['1', '3'], ['2']])

  await recommend.value!.getGoodsRecom()
  await recommend.value!.getGoodsRecom()
  expect(sent).toHaveLength(5)
  expect(cards(root)).toEqual([['1', '3'], ['2']])
})

test('no amount shows floating-point noise', () => {
  const noisy = 29.9 * 3
  const estimatedPriceVo = {
    originalPrice: noisy,
    estimatedPrice: 0.1 + 0.2,
    totalDiscountPrice: noisy,
    coupon: 1,
  }
  const goodsList = [goods(1, { estimatedPriceVo, rebateAmount: noisy })]
  const kinds = [
    [GoodsRow, { goodsList, pageType: 'retailStoreAll' }],
    [GoodsWaterfall, { newData: { goodsList, bottomPriceStyle: 2, ShowPrice: 1 } }],
  ] as const
  for (const [component, props] of kinds) {
    const text = mount(component, props).root.textContent
    expect(text).toContain('89.7')
    expect(text).not.toMatch(/\.\d{6}/)
    unmountLast()
  }
})

test('the flags of a designed row count as numbers too', () => {
  const { root } = mount(DivGoodsRow, { value: { title: '甄选', titleShow: 1, moreType: 1 } })
  expect(root.querySelector('header')!.textContent).toMatch(/甄选.*更多/)
})
