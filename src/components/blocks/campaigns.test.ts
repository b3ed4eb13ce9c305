// @vitest-environment happy-dom
import { describe, expect, test, vi } from 'vitest'
import { showModal, showToast } from '@/platform/dialogs'
import { navigateBack, navigateTo, refreshShown, reLaunch, topPage } from '@/platform/pages'
import { readStorage } from '@/platform/storage'
import { EventBus } from '@/store/event-bus'
import { saveUser } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import {
  callsTo,
  held,
  ok,
  opened,
  pass,
  place,
  REFUSED,
  signInMember,
  useMicroPage,
} from '../../../tests/blocks'
import { eventually } from '../../../tests/eventually'
import { unmountLast } from '../../../tests/mount'
import DivActivate from './activate/DivActivate.vue'
import DivGuesscompetition from './guessing/DivGuesscompetition.vue'
import { readSchedule } from './live/schedule'
import DivNewPerson from './new-person/DivNewPerson.vue'
import { giftFace } from './new-person/value'
import ShowRedPackage from './red-pack/ShowRedPackage.vue'
import DivSwell from './swell/DivSwell.vue'
import SwellBrandAssistance from './swell/SwellBrandAssistance.vue'

vi.mock('@/platform/dialogs')
useMicroPage()

const refusalShown = () =>
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: REFUSED.msg }))

describe('coupon inflation', () => {
  const GAME = '/mallmarket/couponinflategame'
  const act = (user = {}) =>
    ok({
      id: 5,
      status: 2,
      joinNum: 1,
      couponInflateUser: { isDraw: 0, stage: 1, chance: 1, isAllTaskComplete: 1, ...user },
      couponInflateUserTaskList: [{ id: 77, stageType: 2, typeConfig: '{damaged' }],
    })
  const refresh = (page = topPage.value) => (EventBus.emit('divSwell', undefined, page), pass())

  test('helps once for a link, and shares a card that replaces that link’s invitation', async () => {
    saveUser({ id: 1, erpCid: 1, userCode: 'ME' })
    reLaunch('/pages/micro-page/index?id=1&newUser=x&shareId=9&sharer_user_code=HIM')
    const sent = useBackend({ [`${GAME}/act`]: act(), [`${GAME}/help`]: ok({ nickName: '阿澄', code: 1 }) })
    const onSwellInvite = vi.fn()
    const block = await place(DivSwell, { activityId: 5 }, { onSwellInvite })
    await block.give({ activityId: 5 })

    expect(callsTo(sent, 'help').map(({ query }) => query)).toEqual([{ userTaskId: '9' }])
    expect(block.text()).toContain('好友【阿澄】喊你助力')
    expect(readStorage('newUser')).toBe('couponInflate')
    expect(onSwellInvite.mock.calls[0][0].path).toBe(
      '/pages/micro-page/index?id=1&newUser=couponInflate&shareId=77&sharer_user_code=ME',
    )
  })

  test('asks for its state when its own page shows, one request at a time, also after a failure', async () => {
    const slow = held()
    const responses = { [`${GAME}/act`]: slow.respond as object }
    const sent = useBackend(responses)
    const block = await place(DivSwell, { activityId: 5 })
    await refresh()
    await refresh()
    expect(sent).toHaveLength(1)

    responses[`${GAME}/act`] = act()
    await slow.release(REFUSED)
    await refresh({ ...topPage.value! })
    expect(sent).toHaveLength(2)
    expect(block.text()).toContain('当前有1次膨胀机会')
  })

  test('a refused inflation closes its layer and asks for the state', async () => {
    const sent = useBackend({ [`${GAME}/act`]: act(), [`${GAME}/inflate`]: REFUSED })
    const block = await place(DivSwell, { activityId: 5 })
    await block.tap('#startSwell')
    await pass(1500)
    expect([block.all('[role=dialog]').length, sent.length]).toEqual([1, 1])
    await pass(1500)
    refusalShown()
    expect([block.all('[role=dialog]').length, callsTo(sent, 'act').length]).toEqual([0, 2])
    expect(block.text()).toContain('立即膨胀')
  })

  test('a claim is sent once until the new state is there', async () => {
    const responses = { [`${GAME}/act`]: act({ chance: 0 }) as object, [`${GAME}/draw`]: REFUSED as object }
    const sent = useBackend(responses)
    const block = await place(DivSwell, { activityId: 5 })
    await block.tap('#oneclaim')
    expect(showToast).not.toHaveBeenCalled()
    // The server may have acted all the same.
    expect(callsTo(sent, 'act')).toHaveLength(2)

    const slow = held()
    Object.assign(responses, { [`${GAME}/act`]: slow.respond, [`${GAME}/draw`]: ok([]) })
    for (let tap = 0; tap < 2; tap++) await block.tap('#oneclaim')
    await pass(1510)
    await block.tap('#oneclaim')
    expect(callsTo(sent, 'draw')).toHaveLength(2)
    // A state from before the claim would offer it again.
    await slow.release(REFUSED)
    expect(block.text()).toContain('加载失败')

    responses[`${GAME}/act`] = act({ isDraw: 1, joinNum: 1 })
    await refresh()
    expect(block.text()).toContain('去查看')
  })

  test('a browse task is done only when the server says so', async () => {
    const responses = { [`${GAME}/taskComplete`]: REFUSED as object }
    const sent = useBackend(responses)
    const dialog = await place(SwellBrandAssistance, {}, { taskId: '77' })
    expect(dialog.text()).toBe('奖励还未确认到账，请重试重试关闭')
    responses[`${GAME}/taskComplete`] = ok(null)
    await dialog.tap('重试')
    expect(dialog.text()).toBe('浏览完成，获得膨胀机会关闭')
    expect(sent.map(({ body }) => body)).toEqual(Array(2).fill('{"userTaskId":"77"}'))
  })

  test('a browse task whose first report had no response counts as done when the second is refused', async () => {
    const responses: Record<string, object> = { [`${GAME}/taskComplete`]: new TypeError('lost') }
    useBackend(responses)
    const dialog = await place(SwellBrandAssistance, {}, { taskId: '77' })
    expect(dialog.text()).toBe('奖励还未确认到账，请重试重试关闭')
    responses[`${GAME}/taskComplete`] = REFUSED
    await dialog.tap('重试')
    expect(dialog.text()).toBe('浏览完成，获得膨胀机会关闭')
  })
})

describe('guessing', () => {
  const match = (id: number) => ({ id, isGuess: 1, matchEndTime: `第${id}天` })

  test('the guessed match is locked and named, not the one shown when the response comes', async () => {
    const slow = held()
    const responses = {
      '/mallmarket/match/game': ok({ matchInfo: match(1), followMatchs: [match(2)] }),
      '/mallmarket/match/betting': slow.respond,
    }
    const sent = useBackend(responses)
    const block = await place(DivGuesscompetition, { guessingType: 'football' })
    for (const label of ['平局', '平局', '下一场']) await block.tap(label)
    responses['/mallmarket/match/game'] = ok({
      matchInfo: { ...match(1), isGuess: 0 },
      followMatchs: [match(2)],
    })
    await slow.release(ok(true))

    expect(callsTo(sent, 'betting').map(({ body }) => body)).toEqual(['{"matchId":1,"supportTeam":"0"}'])
    expect(block.text()).toContain('第1天以后')
    expect(block.text()).not.toContain('您已经参与竞猜')
    await block.tap('上一场')
    expect(block.text()).toContain('您已经参与竞猜')
  })

  test('a guess without a response is locked if the server has it, and its match stays on screen', async () => {
    const responses = {
      '/mallmarket/match/game': ok({ matchInfo: match(1), followMatchs: [match(2)] }) as object,
      '/mallmarket/match/betting': new Error('offline'),
    }
    useBackend(responses)
    const block = await place(DivGuesscompetition, { guessingType: 'football' })
    await block.tap('下一场')
    responses['/mallmarket/match/game'] = ok({
      matchInfo: match(1),
      followMatchs: [{ ...match(2), isGuess: 0 }],
    })
    await block.tap('平局')
    await eventually(() => expect(block.text()).toContain('您已经参与竞猜'))
  })

  test('without a match there are no options and no note', async () => {
    useBackend()
    const block = await place(DivGuesscompetition, { guessingType: 'football' })
    expect(block.text()).toMatch(/\/VS暂无比赛$/)
  })

  test('a gold-medal guess needs a pick and an `ok`, and the record locks it', async () => {
    const range = { type: '1', max: 5 }
    const responses: Record<string, object> = {
      '/mallmarket/gold/game': ok({ id: 3, matchDate: '2026-08-01', guessOption: [range] }),
      '/mallmarket/gold/guess': { ...REFUSED, code: 0, ok: false },
    }
    const sent = useBackend(responses)
    const block = await place(DivGuesscompetition, { guessingType: 'goldMedal' })
    expect(block.text()).toContain('猜08月01日的金牌数量')
    await block.tap('确认')
    expect(vi.mocked(showToast).mock.calls[0][0]).toBe('请选择您竞猜的奖牌数')

    for (const label of ['您的竞猜', '5 以上', '确认']) await block.tap(label)
    refusalShown()
    Object.assign(responses, {
      '/mallmarket/gold/game': ok({ id: 3, guessOption: [range], myGuess: range }),
      '/mallmarket/gold/guess': ok(true),
    })
    await block.tap('确认')
    expect(block.text()).toMatch(/您的竞猜5以上已参与竞猜.*参与竞猜成功/)
    expect(callsTo(sent, 'guess').map(({ body }) => JSON.parse(body!))).toEqual(
      Array(2).fill({ id: 3, guessOption: range }),
    )

    responses['/mallmarket/gold/game'] = REFUSED
    navigateTo('/pages/user/user-address/list/index')
    const asked = callsTo(sent, 'game').length
    await pass(24 * 3600_000)
    expect(callsTo(sent, 'game'), 'no dialog disturbs the page above').toHaveLength(asked)
    navigateBack()
    refreshShown()
    await pass()
    responses['/mallmarket/gold/game'] = ok({ id: 4, matchDate: '2026-08-02', guessOption: [range] })
    await block.tap('重试')
    expect(block.text()).toMatch(/猜08月02日的金牌数量您的竞猜请选择确认/)
    expect(block.text()).not.toContain('参与竞猜成功')
  })

  test('an accepted medal guess stays on screen, and locked, if the game can’t be read after it', async () => {
    const responses: Record<string, object> = {
      '/mallmarket/gold/game': ok({
        id: 3,
        matchDate: '2026-08-01',
        guessOption: [{ type: '0', min: 3, max: 5 }],
      }),
      '/mallmarket/gold/guess': ok(true),
    }
    useBackend(responses)
    const block = await place(DivGuesscompetition, { guessingType: 'goldMedal' })
    for (const label of ['您的竞猜', '3-5']) await block.tap(label)
    responses['/mallmarket/gold/game'] = REFUSED
    await block.tap('确认')
    refusalShown()
    expect(block.text()).toMatch(/猜08月01日的金牌数量您的竞猜3-5已参与竞猜/)
    expect((block.all('.pick')[0] as HTMLButtonElement).disabled).toBe(true)
  })
})

test('the new-person gift greys the stages reached, and asks again for another record', async () => {
  const tags = ['2', '3', '1']
  useBackend({ '/vrm-customer-api/rest': () => ok({ list: [{ tag: tags.shift() }] }) })
  const value = { giveList: Array(3).fill({ details: [{}] }) }
  const block = await place(DivNewPerson, value)
  const progress = () => [block.all('.reached').length, block.all('.track i').length]
  expect(progress()).toEqual([2, 1])
  await block.give({ ...value })
  expect(progress()).toEqual([3, 0])
  refreshShown()
  await pass()
  expect(progress()).toEqual([1, 1])

  expect(['B', 'A', '01'].map((groupId) => giftFace({ amount: 0.85, useType: '04', groupId }))).toEqual([
    { figure: 8.5, unit: '折' },
    { sign: '￥', figure: 0.85 },
    { figure: 0.85 },
  ])
})

test.each([
  ['new-person gift', DivNewPerson, '/vrm-customer-api/rest'],
  ['red-pack card', ShowRedPackage, '/mallapi/giftCard/redPack'],
])('a refusal to the %s is told once, not at each visit', async (_name, block, path) => {
  signInMember()
  const sent = useBackend({ [path]: REFUSED })
  await place(block, {})
  refreshShown()
  await pass()
  expect(callsTo(sent, path)).toHaveLength(2)
  expect(showModal).toHaveBeenCalledOnce()
})

test('a code is activated once, and stays in its field after a refusal', async () => {
  signInMember()
  const slow = held()
  const sent = useBackend({ '/vrm-coupon-admin/batchcoupon/activebyaccntno': slow.respond })
  const block = await place(DivActivate, {})
  const [field] = block.all('input') as HTMLInputElement[]
  field.value = '880001'
  field.dispatchEvent(new Event('input'))
  await block.tap('#couponExchangeBtn')
  await block.tap('#couponExchangeBtn')
  await slow.release(REFUSED)
  refusalShown()
  expect([sent.length, field.value]).toEqual([1, '880001'])
})

test('the red pack is paid with by its own card, and a guest is not asked about it', async () => {
  const balances = [120, 20]
  const sent = useBackend({
    '/mallapi/giftCard/redPack': () => ok({ redPackCardNo: 'R1', redPackNum: balances.shift() }),
  })
  expect((await place(ShowRedPackage, {})).text()).toContain('红包余额0')
  expect(callsTo(sent, 'redPack')).toEqual([])
  unmountLast()
  signInMember()
  const block = await place(ShowRedPackage, {})
  expect(block.text()).toContain('红包余额120')
  await block.tap('红包支付')
  expect(opened()).toBe('/pages/gift/payment-code/index?cardNo=R1')
  navigateBack()
  refreshShown()
  await pass()
  expect(block.text()).toContain('红包余额20')
})

test('the live schedule knows the stores’ day', () => {
  vi.setSystemTime(new Date('2026-08-01T00:30:00+08:00'))
  const dates = ['2026-07-31', '2026-08-01', '2026-08-01 10:00:00', '2026-08-02']
  const states = readSchedule(JSON.stringify(dates.map((date) => ({ date })))).map(({ state }) => state)
  expect(states).toEqual(['past', 'today', 'today', 'coming'])
  expect(['{', '{}', undefined].flatMap(readSchedule)).toEqual([])
})
