import { describe, expect, test, vi } from 'vitest'
import type { CouponEvent, OfflineCoupon } from '@/api/records/store-coupon'
import { couponNumberOfLink } from '@/utils/activation-link'
import { maskSecrets } from '@/utils/secrets'
import { groupByCity } from '../parkinglot/select-store/groups'
import { walletFor } from './coupon-activation/landing'
import { chargeOf, fitGiftPrice, fitQuantity, stockOf, unitPriceText } from './coupon-centre-details/purchase'
import { readQuery } from './coupon-detail/query'
import { categorizeCouponsByMonth, hasMonth, withoutRepeatedRows } from './coupon-user-list/months'
import { readWish, storeQuery, walletTabs, wishedTab } from './coupon-user-list/tabs'
import { readDictionaries, withFilter } from './filters'
import { linkedId } from './links'
import { isRefundable, priceText, totalText } from './orders'
import { isNew, moneyTotal, thresholdText } from './store-coupon'

vi.mock('@/platform/system', async (original) => ({
  ...(await original()),
  ownOrigin: () => 'https://shop.example',
}))

const coupon = (fields: Partial<OfflineCoupon>): OfflineCoupon => ({ couponNo: '1', status: '01', ...fields })
const NOW = Date.parse('2026-11-15T12:00:00+08:00')

describe('the wallet', () => {
  const schedules = ['A', 'B'].map((name) => ({ evtscdId: name, evtscdName: name }))
  const tabs = walletTabs(
    schedules,
    readDictionaries([{ typeName: 'appcat', records: [{ name: '美妆', code: '02' }] }]),
  )

  test('schedules come first, reversed, and local life keeps "全部" without categories', () => {
    expect(tabs.map(({ label }) => label)).toEqual(['B', 'A', '线上劵', '线下劵', '停车劵', '本地生活'])
    expect(tabs[5].subTabs.map(({ label }) => label)).toEqual(['全部'])
  })

  test.each<[Record<string, string>, string | undefined]>([
    [{ navTabCur: '0', key: 'A' }, '线上劵'],
    [{ scene: 'navTabCur=2&key=A' }, 'A'],
    [{ scene: 'navTabCur=2&key=gone' }, '停车劵'],
    [{ scene: 'navTabCur%3D2' }, '停车劵'],
    [{ navTabCur: '4' }, undefined],
    [{}, undefined],
  ])('%o opens %s', (query, label) => expect(wishedTab(tabs, readWish(query))?.label).toBe(label))

  test("the panel's category replaces the sub-tab's, and the direction survives other picks", () => {
    const filters = withFilter(withFilter({}, 'orderFields', 'face_value'), 'marketCategory', '04')
    expect(storeQuery(tabs[3], tabs[3].subTabs[1], filters)).toEqual({
      status: '01,05,08',
      excGroupId: '09',
      marketCategory: '04',
      orderFields: 'face_value',
      orderDirection: 'DESC',
    })
    expect(withFilter(filters, 'orderFields', '')).toEqual({ marketCategory: '04' })
  })

  test('coupons stand under the later of their first month and this one', () => {
    const coupons = [
      coupon({ rowNo: 1, effDate: '2027-01-01 00:00:00', expDate: '2027-02-01 00:00:00' }),
      coupon({ rowNo: 2, effDate: '2025-03-01 00:00:00', expDate: '2027-02-01 00:00:00' }),
      coupon({ rowNo: 2, effDate: '2027-05-01 00:00:00' }),
      coupon({ rowNo: 3, effDate: '2027-03-01 00:00:00', expDate: '2027-02-01 00:00:00' }),
      coupon({}),
    ]
    const months = categorizeCouponsByMonth(withoutRepeatedRows(coupons).filter(hasMonth), NOW)
    expect(months.map((month) => [month.title, month.coupons.length])).toEqual([
      ['2026-11', 2],
      ['2027-01', 1],
    ])
  })
})

test('a usable coupon is new for 72 hours', () => {
  const fields = [
    { srcDate: '2026-11-12 12:00:00' },
    { srcDate: '2026-11-12 11:59:00' },
    { srcDate: '2026-11-15 11:00:00', status: '05' },
    {},
  ]
  expect(fields.map((each) => isNew(coupon(each), NOW))).toEqual([true, false, false, false])
})

test('a threshold of zero is none, and a present adds up money only', () => {
  expect(thresholdText(coupon({ condAmount: '0.00' }))).toBe('无门槛')
  const others = [
    { useType: '04', amount: 0.85 },
    { useType: '12', amount: 500 },
    { useType: '09', facevalue: 2, facemode: '3' },
  ]
  expect(moneyTotal([{ amount: '50' }, { amount: 0, facevalue: 30.5 }, ...others].map(coupon))).toBe(80.5)
})

describe('a purchase', () => {
  test('of a coupon without its price shows none', () => {
    const events = [
      { eventTypeCode: '1', cash: null },
      { eventTypeCode: '5', points: 20 },
      { eventTypeCode: '1', cash: '0.00' },
    ]
    expect(events.map((event) => unitPriceText(event as CouponEvent))).toEqual(['--', '--', '￥0'])
  })

  test('is charged exactly, less the gift card', () => {
    expect(chargeOf({ cash: 19.9 }, 3, null)).toEqual({ num: 3, points: 0, amount: 59.7 })
    expect(chargeOf({ cash: '30', points: 5 }, 2, '60')).toEqual({
      num: 2,
      points: 10,
      amount: '0.00',
      giftCardAmount: 60,
    })
  })

  test.each([
    [0, { status: 'Y', custRestNum: 0 }, 1],
    [5, { status: 'Y', custRestNum: '3' }, 3],
    [5000, { status: 'Y', custRestNum: 0 }, 1000],
    [2, { status: 'O', custRestNum: 0 }, 0],
  ])('a quantity of %i under %o becomes %i', (quantity, event, fitted) =>
    expect(fitQuantity(quantity, event)).toBe(fitted),
  )

  test.each([
    [{ enableGiftCard: 'Y', giftCardBalance: '50.00' }, 20],
    [{ enableGiftCard: 'Y', giftCardBalance: '9.90' }, '9.90'],
    [{ enableGiftCard: 'Y' }, 0],
    [{ enableGiftCard: 'N', giftCardBalance: 50 }, 0],
  ])('of 20 yuan by gift card, %o leaves %s', (event, fitted) => expect(fitGiftPrice(20, event)).toBe(fitted))

  test.each([
    [{ restNumDay: '30', grabbedNum: '10' }, 25, '剩余30'],
    [{ totalNum: 200, grabbedNum: 50, restNum: 150 }, 25, '剩余150'],
    [{ grabbedNum: 5 }, 10, '已领券5'],
    [{}, 0, '已领券0'],
  ])('the stock %o fills %i per cent', (event, percent, text) =>
    expect(stockOf(event)).toEqual({ percent, text }),
  )

  test('its order states the price, and a free one is never refunded', () => {
    const order = {
      id: '1',
      amount: '9.90',
      points: 500,
      giftCardAmount: 10,
      orderStatus: 'Y',
      canRefund: 'Y',
    }
    expect(priceText({ ...order, eventTypeCode: '5' })).toBe('10元礼品卡 + 9.9元 + 500积分')
    expect(priceText({ ...order, eventTypeCode: '3' })).toBe('免费')
    expect(totalText({ ...order, eventTypeCode: '2' })).toBe('10元礼品卡')
    expect(['1', '3'].map((eventTypeCode) => isRefundable({ ...order, eventTypeCode }))).toEqual([
      true,
      false,
    ])
  })
})

describe('links', () => {
  test('a scene wins over a link, and that over the id', () => {
    expect(linkedId({ scene: 'a=1&id=7', q: 'https://x/?id=8', id: '9' })).toBe('7')
    expect(linkedId({ q: 'https://x/?id=8%2F8', id: '9' })).toBe('8%2F8')
    expect(linkedId({ q: 'id=8', id: '9' })).toBe('')
  })

  test("only the shop's own activation link is read", () => {
    const path = '/cfshop-h5/ma/couponActivation'
    const links = [
      `https://shop.example${path}?id=88`,
      `https://shop.example${path}?from=card&id=8%2F8`,
      `https://shop.example${path}`,
      `https://other.example${path}?id=88`,
    ]
    expect(links.map(couponNumberOfLink)).toEqual(['88', '8/8', '', undefined])
  })

  test.each([
    [[{ popFlag: 0 }, { popFlag: '1', evtscd: 'S' }], 'key=S'],
    [[{ useType: '09' }], 'navTabCur=2'],
    [[{ useType: '09' }, { useType: '05' }], 'navTabCur=1'],
  ])('activating %o lands on %s', (coupons, query) => expect(walletFor(coupons).split('?')[1]).toBe(query))

  test('the mall detail takes a scene, and a damaged copy counts as none', () => {
    expect(readQuery({ scene: '761%26true' })).toMatchObject({ id: '761', toUse: true })
    expect(readQuery({ scene: '7&true&{"name":"A&B"}' })).toEqual({
      id: '7',
      toUse: true,
      couponUser: { name: 'A&B' },
    })
    expect(readQuery({ id: '7', couponUser: '{"sta' })).toEqual({
      id: '7',
      toUse: false,
      couponUser: undefined,
    })
  })

  test('coupon numbers and voucher codes stay out of error records', () => {
    const activation = 'pages/coupon/coupon-activation/index'
    const link = 'https://shop.example/cfshop-h5/ma/couponActivation?shop=1&id=4711'
    const record = [
      { couponNo: '4711', qrcode: '4711', url: '/pages/tiktok/voucher?store=201&coupon=4711' },
      { route: activation, options: { id: '4711', scene: 'id=4711', q: link } },
      { route: 'pages/coupon/coupon-offline-detail-plus/index', options: { id: '4711' } },
      { route: 'pages/customImage-preview/index', options: { id: '4711' } },
      { route: 'pages/login/index', options: { reUrl: `/${activation}?id=4711` } },
      { message: link, url: `/${activation}?scene=${encodeURIComponent('id=4711')}` },
      {
        url: `/pages/login/index?reUrl=${encodeURIComponent(`/${activation}?q=${encodeURIComponent(link)}`)}`,
      },
    ]
    expect(JSON.stringify(maskSecrets(record))).not.toContain('4711')
  })
})

test('stores are grouped by city in the order met', () => {
  const stores = ['A', 'B', 'A'].map((cityName, index) => ({ store: String(index), cityName }))
  expect(groupByCity(stores).map(({ name, subCategoryList }) => name + subCategoryList.length)).toEqual([
    'A2',
    'B1',
  ])
})
