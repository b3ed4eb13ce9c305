import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { showModal } from '@/platform/dialogs'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { useBackend } from '../../../tests/backend'
import { mount, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import CouponNotification from './CouponNotification.vue'
import { wrap } from './poster'
import { linkOf } from './targets'

vi.mock('@/platform/dialogs')

const POP = '/mallapi/scenefeed/pop'
const coupon = { couponNo: 'C1', couponName: '停车券', status: '02' }
const HOST = '/pages/home/index'

interface Notice {
  setMessage: (triggerType: number, duration: number) => Promise<void>
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(showModal).mockClear()
  standAllPages()
  reLaunch(HOST)
})
afterEach(() => {
  unmountLast()
  vi.useRealTimers()
})

/** Unless it is on its way out. */
const card = (root: Element) => root.querySelector<HTMLElement>('.notice:not(.leave-leave-active)')

/** Responds after so many ms with one coupon after the other. */
function respondLate(delay: number, ...coupons: object[]) {
  const sent = useBackend()
  const respondAtOnce = fetch
  vi.stubGlobal('fetch', async (...call: Parameters<typeof fetch>) => {
    const data = coupons.shift() ?? null
    await respondAtOnce(...call)
    await new Promise((done) => setTimeout(done, delay))
    return new Response(JSON.stringify({ code: 0, data }))
  })
  return sent
}

test('a coupon shows for the time that its page gives, counted from the call', async () => {
  const sent = respondLate(4000, coupon, coupon)
  const { root, methods } = mount<Notice>(CouponNotification)
  void methods.setMessage(2, 5000)
  await vi.advanceTimersByTimeAsync(4100)
  expect(sent[0].url.pathname).toBe(POP)
  expect(sent[0].query).toEqual({ triggerType: '2' })
  expect(card(root)!.textContent).toContain('停车券--~--~去使用')
  await vi.advanceTimersByTimeAsync(1000)
  expect(card(root)).toBeNull()

  void methods.setMessage(2, 3000)
  await vi.advanceTimersByTimeAsync(6000)
  expect(card(root)).toBeNull()
})

test('the next call has the only timer', async () => {
  respondLate(0, coupon, { ...coupon, couponName: '餐饮券' })
  const { root, methods } = mount<Notice>(CouponNotification)
  void methods.setMessage(1, 5000)
  await vi.advanceTimersByTimeAsync(4000)
  void methods.setMessage(3, 5000)
  await vi.advanceTimersByTimeAsync(3000)
  expect(card(root)!.textContent).toContain('餐饮券')
  await vi.advanceTimersByTimeAsync(2100)
  expect(card(root)).toBeNull()
})

test('nobody is told of a notice that fails', async () => {
  useBackend({ [POP]: { code: 1, msg: '系统繁忙' } })
  const { methods } = mount<Notice>(CouponNotification)
  void methods.setMessage(3, 5000)
  await vi.advanceTimersByTimeAsync(10)
  expect(showModal).not.toHaveBeenCalled()
})

test('only a swipe upwards sends the notice away', async () => {
  respondLate(0, coupon)
  const { root, methods } = mount<Notice>(CouponNotification)
  void methods.setMessage(1, 0)
  await vi.advanceTimersByTimeAsync(10)
  const swipe = async (x: number, y: number) => {
    const touch = (type: string, clientX: number, clientY: number) =>
      card(root)!.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX, clientY }] }))
    touch('touchstart', 100, 100)
    touch('touchmove', 100 + x, 100 + y)
    card(root)!.dispatchEvent(new Event('touchend'))
    await nextTick()
    return card(root) !== null
  }
  expect(await swipe(0, -50)).toBe(true)
  expect(await swipe(-80, -60)).toBe(true)
  expect(await swipe(0, 80)).toBe(true)
  expect(await swipe(10, -60)).toBe(false)
})

test('a coupon that must be activated first says how', async () => {
  for (const activeDesc of ['到服务台激活', '']) {
    reLaunch(HOST)
    vi.mocked(showModal).mockClear()
    respondLate(0, { ...coupon, status: '08', activeDesc })
    const { root, methods } = mount<Notice>(CouponNotification)
    void methods.setMessage(1, 0)
    await vi.advanceTimersByTimeAsync(10)
    card(root)!.click()
    await vi.advanceTimersByTimeAsync(10)
    expect(vi.mocked(showModal).mock.lastCall?.[0].content).toBe(activeDesc || undefined)
    expect(getCurrentPages().at(-1)!.fullPath).toBe('/pages/coupon/coupon-offline-detail-plus/index?id=C1')
    unmountLast()
  }
})

test('a shared link opens the page with what was shared, and names who shared it', () => {
  const origin = location.origin
  const page = 'pages/goods/goods-detail/index'
  const goods = { title: '', page, scene: 5001 }
  expect(linkOf(goods)).toBe(`${origin}/#/${page}?scene=5001`)
  writeStorage('user_info', { id: 1, userCode: 'QH 7' })
  expect(linkOf(goods)).toBe(`${origin}/#/${page}?scene=5001&sharer_user_code=QH%207`)

  const gift = 'pages/gift/receive/index?id=9'
  expect(linkOf({ title: '', page: gift, scene: gift })).toBe(`${origin}/#/${gift}`)
  expect(linkOf({ title: '', url: 'https://shop.example/#/a', page })).toBe('https://shop.example/#/a')
  writeStorage('user_info', null)
})

test('a poster cuts a text that is longer than its lines', () => {
  const letters = (part: string) => part.length
  expect(wrap('青禾百货好物一站选齐', 4, 2, letters)).toEqual(['青禾百货', '好物一…'])
  expect(wrap('青禾百货', 4, 1, letters)).toEqual(['青禾百货'])
  expect(wrap('青禾百货', undefined, undefined, letters)).toEqual(['青禾百货'])
})
