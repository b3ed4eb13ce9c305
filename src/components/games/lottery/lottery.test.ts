// @vitest-environment happy-dom
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { DrawnPrize, LotteryInfo } from '@/api/activities'
import { holdLoading, showModal, showToast } from '@/platform/dialogs'
import { navigateTo } from '@/platform/pages'
import { saveGuest, saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../../../tests/backend'
import { callsTo, held, ok, opened, pass, place, REFUSED, useMicroPage } from '../../../../tests/blocks'
import { isHere } from './destinations'
import { useFriends } from './friends'
import Lottery from './nine-grid/Lottery.vue'
import { cellOf } from './nine-grid/ring'
import PopEmpty from './PopEmpty.vue'
import PopRules from './PopRules.vue'
import { slotName } from './wheel/slot-name'
import { angleOf, restAfter } from './wheel/turning'
import { winnerLines } from './winners'

vi.mock('@/platform/dialogs')
useMicroPage()

beforeEach(() => {
  saveToken('t')
  saveUser({ id: 1, erpCid: 2 })
})

const DRAW = '/mallmarket/actmarket/5'
const COUNT = '/mallmarket/actuser'
const points = (sort: number): DrawnPrize => ({ id: 9, sort, objType: 4, prizeName: '50积分', status: 0 })

async function openGrid(responses: Parameters<typeof useBackend>[0] = {}, info: LotteryInfo = {}) {
  const sent = useBackend({
    '/mallmarket/actmarket/actandprize': ok({
      actInfo: { status: 2, ...info },
      prizeList: Array.from({ length: 8 }, (_, slot) => ({ prizeName: `奖品${slot}`, objType: 4 })),
    }),
    [COUNT]: ok({ num: 2 }),
    '/mallmarket/actmarket/invite': ok({}),
    [DRAW]: ok(points(0)),
    ...responses,
  })
  const grid = await place(Lottery, '5' as unknown as object, { isPop: false }, 'lotteryId')
  return {
    ...grid,
    sent,
    draws: () => callsTo(sent, DRAW).length,
    lit: () => Number(grid.all('.light')[0].dataset.cell),
    hasResult: () => grid.text().includes('获得以下奖励'),
  }
}

describe('a draw of the nine-grid', () => {
  // The light rests on cell 0 when the draw begins.
  test.each([
    { sort: 1, cell: 1, stops: 2000 },
    { sort: 3, cell: 3, stops: 3800 },
    { sort: 0, cell: 0, stops: 4100 },
  ])('the light stops on cell $cell after $stops ms', async ({ sort, cell, stops }) => {
    const grid = await openGrid({ [DRAW]: ok(points(sort)) })
    await grid.tap('#nineGridDrawBtn')
    expect(grid.text()).toContain('抽奖1次')
    await pass(stops - 50)
    expect(grid.hasResult()).toBe(false)
    await pass(50)
    expect([grid.hasResult(), grid.lit()]).toEqual([true, cell])
  })

  test('a late prize is waited for, and further taps send nothing', async () => {
    const late = held()
    const grid = await openGrid({ [DRAW]: late.respond })
    await grid.tap('#nineGridDrawBtn')
    await pass(9000)
    await grid.tap('#nineGridDrawBtn')
    await late.release(ok(points(7)))
    await pass(2400)
    expect([grid.hasResult(), grid.lit(), grid.draws()]).toEqual([true, 8, 1])
  })

  test('a prize that fits no cell shows all the same', async () => {
    const grid = await openGrid({ [DRAW]: ok(points(12)) })
    await grid.tap('#nineGridDrawBtn')
    await pass(5000)
    expect(grid.hasResult()).toBe(true)
  })

  test.each([
    ['refused', REFUSED],
    ['without a prize', ok(null)],
  ])('one %s stops the light, opens nothing and asks for the draws left', async (_how, response) => {
    let draws = 0
    const grid = await openGrid({ [DRAW]: () => (draws++ ? ok(points(2)) : response) })
    await grid.tap('#nineGridDrawBtn')
    // A response without a prize may be a draw that is still on its way.
    await pass(3500)
    expect(grid.text()).toContain('抽奖2次')
    await grid.tap('#nineGridDrawBtn')
    await pass(5000)
    expect([grid.hasResult(), grid.lit()]).toEqual([true, 2])
    expect(showToast).not.toHaveBeenCalled()
  })

  test('a draw without a response counts, and is shown before the next one, however late the count comes', async () => {
    let counts = 0
    let draws = 0
    const grid = await openGrid({
      [DRAW]: () => (draws++ ? ok(points(2)) : Promise.reject(new TypeError('Failed to fetch'))),
      [COUNT]: () => [ok({ num: 2 }), ok({ num: 2 }), REFUSED, ok({ num: 1 })][counts++] ?? ok({ num: 1 }),
      '/mallmarket/actmarket/userprizes': ok([]),
    })
    await grid.tap('#nineGridDrawBtn')
    await pass(300)
    expect(grid.text()).not.toContain('-中奖明细-')
    await grid.tap('#nineGridDrawBtn')
    await pass(5000)
    expect(grid.text()).toContain('-中奖明细-')
    expect(grid.draws()).toBe(1)
    await grid.tap('#nineGridDrawBtn')
    await pass(5000)
    expect([grid.hasResult(), grid.draws()]).toEqual([true, 2])
  })

  test('an unknown count is asked for by the tap, a used-up one is told', async () => {
    let asked = 0
    const grid = await openGrid({ [COUNT]: () => (asked++ ? ok({ num: 0 }) : REFUSED) })
    await grid.tap('#nineGridDrawBtn')
    expect([asked, grid.draws()]).toEqual([2, 0])
    expect(showToast).toHaveBeenLastCalledWith('抽奖次数已用完')
    expect(holdLoading).toHaveBeenCalledOnce()
  })

  test('after a draw the next one waits no longer for the count than the first', async () => {
    const late = held()
    let isSlow = false
    const grid = await openGrid({
      [COUNT]: () => (isSlow ? late.respond() : ok({ num: 3 })),
      '/mallmarket/actmarket/receive': ok(true),
      '/mallmarket/actmarket/userprizes': ok([{ id: 9, status: 1 }]),
    })
    const drawLate = async () => {
      isSlow = true
      await grid.tap('#nineGridDrawBtn')
      await pass(300)
      isSlow = false
      return grid.draws()
    }
    await grid.tap('#nineGridDrawBtn')
    await pass(5000)
    expect(await drawLate()).toBe(2)
    await pass(5000)
    // A claim between them changes nothing.
    await grid.tap('#nineGridPrizeReceiveBtn')
    await pass()
    expect(await drawLate()).toBe(3)
  })

  test('a count that fails behind the result says nothing', async () => {
    let isOdd = false
    const grid = await openGrid({ [COUNT]: () => ok(isOdd ? {} : { num: 2 }) })
    await grid.tap('#nineGridDrawBtn')
    isOdd = true
    await pass(5000)
    expect(grid.hasResult()).toBe(true)
    expect(showToast).not.toHaveBeenCalled()
  })

  test.each([{}, { data: null }, { data: {} }])('a count without a number (%j) is no 0', async (response) => {
    const grid = await openGrid({ [COUNT]: { code: 0, ok: true, ...response } })
    await grid.tap('#nineGridDrawBtn')
    expect(vi.mocked(showToast).mock.calls.flat()).toEqual(Array(2).fill('获取剩余抽奖次数失败'))
    expect(grid.draws()).toBe(0)
  })

  test.each([
    ['{"sale":20}', 1],
    ['{"sale":0}', 0],
    ['{damaged', 0],
  ])('with the limits %s it asks %i times for points', async (attendLimit, times) => {
    vi.mocked(showModal).mockResolvedValueOnce(false)
    const grid = await openGrid({}, { attendLimit })
    await grid.tap('#nineGridDrawBtn')
    expect(showModal).toHaveBeenCalledTimes(times)
    expect(grid.draws()).toBe(1 - times)
    expect(grid.text()).toContain(`抽奖${times ? 2 : 1}次`)
  })

  test('a guest is asked to sign in, and no draws are asked for', async () => {
    saveToken('')
    saveGuest()
    const grid = await openGrid()
    expect(grid.text()).toContain('请先登录')
    expect(callsTo(grid.sent, COUNT)).toEqual([])
  })
})

describe('a result', () => {
  const result = (prize: DrawnPrize, props: object = {}) =>
    place(PopEmpty, prize, { kind: 'wheel', lotteryId: 5, ...props }, 'prize')

  test.each([
    [{ id: 91, objType: 6, couponNo: 'C1' }, '/pages/coupon/coupon-offline-detail-plus/index?id=C1'],
    [{ id: 92, objType: '6' }, '/pages/coupon/coupon-user-list/index?navTabCur=1'],
    [{ id: 93, objType: '3', objValue: 7 }, '/pages/goods/goods-list/index?couponId=7'],
    [{ id: 94, objType: 4 }, '/pages/signrecord/signrecord-info/index'],
  ])('%o is claimed once and then used', async (prize, url) => {
    const sent = useBackend({
      '/mallmarket/actmarket/receive': ok(true),
      '/mallmarket/actmarket/userprizes': ok([{ id: prize.id, status: 1 }]),
    })
    const pop = await result({ status: '0', ...prize })
    await pop.tap('#prizeReceiveBtn')
    await pop.tap('#prizeReceiveBtn')
    expect(callsTo(sent, 'receive').map(({ query }) => query)).toEqual([{ id: String(prize.id) }])
    expect(opened()).toBe(url)
  })

  test('after a lost response the server says whether the prize was claimed', async () => {
    useBackend({
      '/mallmarket/actmarket/receive': REFUSED,
      '/mallmarket/actmarket/userprizes': ok([{ id: 9, status: 1 }]),
    })
    const pop = await result({ id: 9, status: 0, objType: 4 })
    await pop.tap('#prizeReceiveBtn')
    await pop.tap('#prizeReceiveBtn')
    expect(opened()).toBe('/pages/signrecord/signrecord-info/index')
  })

  test('an invitation shows only the friends, and nothing won has no button', async () => {
    const help = { isCanHelp: '1', redPackPrice: 6.6, helpUsers: [{}, {}] }
    const invitation = await result({ objType: 1, actInfoHelpVO: help }, { showType: 2 })
    expect(invitation.text()).toContain('已有2位好友为您助力，已得6.6元红包')
    expect(invitation.all('#prizeReceiveBtn')).toEqual([])
    const nothing = await result({ objType: '5', prizeName: '谢谢参与' })
    expect(nothing.text()).toContain('很遗憾！谢谢参与')
    expect(nothing.all('#prizeReceiveBtn')).toEqual([])
  })
})

test('a share waits until the store tells the prize that friends can help, and no longer than that', async () => {
  const responses = [REFUSED, ok({ userPrizeId: 9, helpVo: { isCanHelp: 1 } }), { code: 0, ok: true }]
  useBackend({ '/mallmarket/actmarket/invite': () => responses.shift()! })
  const { load, isKnown, target } = useFriends({ kind: 'nine-grid', lotteryId: 5, info: ref({}) })
  expect(await load()).toBe(false)
  expect([await isKnown(), target().scene]).toEqual([true, 'pid=9'])
  // The last response has no data.
  await load()
  expect(await isKnown()).toBe(true)
})

test.each([
  ['/pages/activity/lottery/index?id=5', '/pages/activity/lottery/index?id=5', true],
  ['/pages/activity/lottery/index?scene=id%3D5', '/pages/activity/lottery/index?id=id=5', false],
  ['/pages/activity/lottery/index?id=5', '/pages/activity/lottery/index?id=6', false],
  ['/pages/activity/lottery/index', '/pages/activity/lottery/index', true],
])('on %s the link %s leads nowhere else: %s', (page, link, expected) => {
  navigateTo(page)
  expect(isHere(link)).toBe(expected)
})

test('a wheel rests with the slot under its pointer, never backwards', () => {
  for (const slot of [0, 3, 7]) {
    const rest = restAfter(1000, angleOf(slot, 8, 0.5), 1.5)
    expect(rest).toBeGreaterThanOrEqual(1540)
    expect(rest).toBeLessThan(1900)
    expect((rest + slot * 45) % 360).toBeCloseTo(0)
  }
  expect([0, 3, 4, 7].map(cellOf)).toEqual([0, 3, 5, 8])
})

test('winners are masked after the six fixed lines, which come once', () => {
  const lines = winnerLines([
    { phone: 13912344410, prizeName: '托特包' },
    { phone: null, prizeName: null },
    { phone: '+852-91234567', prizeName: '口红' },
    { phone: '+86 13912344410', prizeName: '香水' },
  ])
  expect(lines.slice(6)).toEqual(['139****4410中了托特包', '+852****4567中了口红', '+86 1****4410中了香水'])
})

test('escaped line breaks become single ones in the rules of the wheel', async () => {
  const pop = await place(PopRules, '一\\r\\n二\\n三' as unknown as object, { kind: 'wheel' }, 'rule')
  expect(pop.all('.rich')[0].textContent).toBe('一\n二\n三')
})

test('a slot of the wheel shows no other amount than its prize has', () => {
  const names = ['满200减30元券', '满1000减100元券', '青禾悦选会员专享券', null]
  expect(names.map((name) => slotName(name, 7))).toEqual(['满200减30元券', '满1000减…', '青禾悦选会员…', ''])
  // Capitals that are not cut would run into the next slot.
  expect(slotName('MAMMUT冲锋衣', 7)).toBe('MAMMUT冲…')
})
