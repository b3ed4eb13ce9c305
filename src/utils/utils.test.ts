import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { clearStorage } from '@/platform/storage'
import { system } from '@/platform/system'
import { standAllPages } from '../../tests/pages'
import { isShowAdvert } from './advert'
import { dateFormat } from './date'
import { getversion } from './device'
import { calculateDistance, getNearestDistance } from './distance'
import {
  bankCard,
  formatImg360,
  formatImg750,
  fourNums,
  onlyFourBank,
  phoneEncryption,
  rounding,
} from './filters'
import { scanH5ToMaPage } from './links'
import { getUrlParam, UrlParamHash } from './query'
import { maskSecrets } from './secrets'
import { filterForm, floatObj, maskMiddle } from './text'
import { debounce, debounceGet, noMultipleClicks, throttle } from './timing'
import { invoiceTax, validateEmail, validateMobile } from './validate'

vi.mock('@/platform/dialogs')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  [UrlParamHash('id=5&sf=abc&id=7', 'id'), '7'],
  [UrlParamHash('id=5', 'x'), undefined],
  [UrlParamHash('a=b=c', 'a'), 'b=c'],
  [UrlParamHash(5, 'a'), {}],
  [getUrlParam('https://shop.example/p?a=1&name=%E7%B2%89', 'name'), '粉'],
  [getUrlParam('id=5&x=%E0%A4%A', 'x'), '%E0%A4%A'],
  [getUrlParam('id=5', 'y'), undefined],

  [formatImg750('/pictures/a.jpg'), '/pictures/a.jpg-jpg_w750_q70'],
  [formatImg750('/pictures/a.gif'), '/pictures/a.gif-gif_q90_s80'],
  [formatImg750('https://other.example/a.jpg'), 'https://other.example/a.jpg'],
  [formatImg750(''), '/pictures/live/img/no_pic.png'],
  [formatImg360(['/pictures/a.jpg', '/pictures/b.jpg']), '/pictures/a.jpg-jpg_w360_q90'],
  [formatImg360([]), '/pictures/live/img/no_pic.png'],
  [formatImg360('/pictures/a.gif'), '/pictures/a.gif'],

  [phoneEncryption('13812348000'), '138****8000'],
  [phoneEncryption('1381234'), '138****'],
  [phoneEncryption(13812348000), '138****8000'],
  [phoneEncryption(null), ''],
  [bankCard('6222020200112233'), '6222 **** **** 2233'],
  [bankCard('6222020200112233445'), '6222 **** **** *** 3445'],
  [bankCard('62220202'), '62220202'],
  [onlyFourBank('6222020200112233445'), '*********** 3445'],
  [fourNums('123456789'), '1234 5678 9'],
  [rounding(3), 3],
  [rounding('2.25'), '2.3'],
  [rounding('abc'), ''],

  [filterForm({ a: '', b: null, c: 0, d: 'x' }), { c: 0, d: 'x' }],
  [floatObj.subtract(0.3, 0.1), 0.2],
  [floatObj.subtract('100.05', 100), 0.05],
  [maskMiddle('小禾苗'), '小***苗'],
  [dateFormat('2026/01/05 08:03:00', 'yyyy-MM-dd'), '2026-01-05'],
  [dateFormat('2026/01/05 18:03:07'), '2026-01-05 18:03:07'],
])('%j is %j', (made, expected) => {
  expect(made).toEqual(expected)
})

test('what the validators take', () => {
  const pass = (check: (text: string) => boolean, ...texts: string[]) => texts.filter(check)
  expect(pass(validateMobile, '13800138000', '12800138000', '1380013800', '138001380001')).toEqual([
    '13800138000',
  ])
  expect(pass(validateEmail, 'a.b-c@mail.example.com', 'a@b', 'a b@c.de')).toEqual(['a.b-c@mail.example.com'])
  expect(pass(invoiceTax, '91350100M000100Y43', '9135', '913501 00M000100Y4')).toEqual(['91350100M000100Y43'])
})

test('throttle, debounce and the repeat-tap guard run a function once in their time', () => {
  const load = vi.fn()
  const other = vi.fn()
  throttle(load, 1500)
  throttle(load, 1500)
  throttle(other, 1500)
  throttle(undefined, 1500)
  expect([load, other].map((task) => task.mock.calls.length)).toEqual([1, 1])
  vi.advanceTimersByTime(1500)
  throttle(load, 1500)
  expect(load).toHaveBeenCalledTimes(2)

  const search = vi.fn()
  const typed = debounceGet(search, 1000)
  for (const word of ['口', '口红']) typed(word)
  debounce(other, 2000)
  debounce(other, 2000)
  vi.advanceTimersByTime(2000)
  expect(search.mock.calls).toEqual([['口红']])
  expect(other).toHaveBeenCalledTimes(2)

  const tapped = vi.fn()
  noMultipleClicks(tapped, 'a')
  noMultipleClicks(tapped, 'b')
  expect(tapped.mock.calls).toEqual([['a']])
})

test('an advert shows as often as it may', () => {
  clearStorage()
  const shown = () => isShowAdvert('24', 2, 'screen')
  expect([shown(), shown(), shown()]).toEqual([true, true, false])
  expect(isShowAdvert(24, 1, 'advert')).toBe(true)
  vi.advanceTimersByTime(24 * 60 * 60 * 1000)
  expect(shown()).toBe(true)
  expect(isShowAdvert(undefined, undefined, 'screen')).toBe(true)
})

test('a scanned web address opens the page that it stands for, and no other text asks', async () => {
  standAllPages()
  reLaunch('/pages/home/index')
  const lookup = vi.fn(async () => ({ data: '/pages/shop/shop-detail/index?id=1' }))
  await scanH5ToMaPage('6901234567890', lookup)
  expect(lookup).not.toHaveBeenCalled()
  await scanH5ToMaPage('https://shop.example/q/1?a=b', lookup)
  expect(lookup).toHaveBeenCalledWith({ url: 'https://shop.example/q/1?a=b' })
  expect(getCurrentPages().at(-1)!.options).toEqual({ id: '1' })
  await scanH5ToMaPage('https://other.example/', async () => ({ data: undefined }), '不是机柜')
  expect(showToast).toHaveBeenCalledWith('不是机柜')
})

test('the nearest place is the first of equals; those without coordinates are passed over', () => {
  expect(calculateDistance(30, 104, 30, 104)).toBe(0)
  expect(calculateDistance(30, 104, 31, 104)).toBeCloseTo(111195, 0)

  const places = [
    { id: 1, latitude: '', longitude: '' },
    { id: 2 },
    { id: 3, latitude: '30.2', longitude: '104' },
    { id: 4, latitude: 30.1, longitude: 104 },
    { id: 5, latitude: 30.1, longitude: 104 },
  ]
  expect(getNearestDistance('30', 104, places)?.id).toBe(4)
  expect(places.map((place) => 'distance' in place)).toEqual([false, false, true, true, true])
  expect([getNearestDistance(30, 104, []), getNearestDistance(30, 104, null)]).toEqual([undefined, undefined])
})

test('the chat library has prompts by its version', () => {
  const versions = ['2.21.2', '2.21.0', '2.21.1', '2.10.4', '2.9.4', '2.9.5', '']
  const classes = versions.map((version) => {
    system.SDKVersion = version
    return getversion()
  })
  expect(classes).toEqual([1, 2, undefined, 2, 3, undefined, undefined])
})

test('secrets are hidden by their names, at any depth and in any form', () => {
  const secret = [
    'password passWord pwd oldPwd PASSWORD_NEW payPassword token phoneToken third-session thirdSession auth',
    'Authorization code smsCode phoneverCode messageCode creditCard cardNumber bankCardNo tAcNo t_ac_no',
    'accountNo accntNo certNo idCardNo idCard vatBankAccount taxpayerBankAccount transferId',
  ].flatMap((names) => names.split(' '))
  const open = 'id phone authorName passWay barCode orderId sceneCode skuId method'.split(' ')
  const record = Object.fromEntries([...secret, ...open].map((name) => [name, 'x']))
  const masked = maskSecrets([{ deep: record }]) as [{ deep: Record<string, string> }]
  expect(Object.keys(record).filter((name) => masked[0].deep[name] === 'x')).toEqual(open)
  expect(record.password).toBe('x')

  expect(maskSecrets('https://x.example/a?id=1&third-session=abc#/b?pwd=1')).toBe(
    'https://x.example/a?id=1&third-session=******#/b?pwd=******',
  )
  expect(maskSecrets('/a?url=https://x.example?token=abc')).toBe('/a?url=https://x.example?token=******')
  expect(maskSecrets('/a?url=%2Fb%3Fid%3D1%26token%3Dabc')).toBe('/a?url=%2Fb%3Fid%3D1%26token%3D******')
  expect(maskSecrets('/payBankCard/getCardDetail/6222020200112233')).toBe('/payBankCard/getCardDetail/******')
  expect(maskSecrets({ data: '{"list":[{"cardNo":"62"}]}' })).toEqual({
    data: '{"list":[{"cardNo":"******"}]}',
  })
  expect(maskSecrets({ code: 60001, msg: '失败', data: { code: '1234' } })).toEqual({
    code: 60001,
    msg: '失败',
    data: { code: '******' },
  })
  // An open gift belongs to whoever knows its id.
  expect(maskSecrets({ route: 'pages/gift/give/receive/index', options: { id: '5' } })).toEqual({
    route: 'pages/gift/give/receive/index',
    options: '******',
  })
  expect(maskSecrets('/pages/coupon/coupon-give-receive/index?id=5')).not.toContain('5')
  expect(maskSecrets('/mallapi/gifttransfer/5')).toBe('/mallapi/gifttransfer/******')
  const url = '/vrm-accnt-api/rest?method=vrm.coupon.receivepresentcoupon'
  expect(maskSecrets({ url, params: { orderId: '5' } })).toEqual({ url, params: '******' })

  const loop: Record<string, unknown> = {}
  loop.loop = loop
  expect(JSON.stringify(maskSecrets(loop))).toContain('…')
})
