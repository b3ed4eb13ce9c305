// @vitest-environment happy-dom
import { describe, expect, test, vi } from 'vitest'
import DivRedPacketDialog from '@/components/games/rain/DivRedPacketDialog.vue'
import { buildRain, catchOf } from '@/components/games/rain/packets'
import { showToast } from '@/platform/dialogs'
import { navigateBack, navigateTo, reLaunch } from '@/platform/pages'
import { EventBus } from '@/store/event-bus'
import { updateData } from '@/store/store'
import { saveGuest, saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { callsTo, held, ok, opened, pass, place, REFUSED, useMicroPage } from '../../../tests/blocks'
import { advertSize } from './advert-size'
import DivAdvertDialog from './DivAdvertDialog.vue'
import DivNewCostomerDialog from './DivNewCostomerDialog.vue'
import DivPop from './DivPop.vue'
import DivSeckillDialog from './DivSeckillDialog.vue'

vi.mock('@/platform/dialogs')
useMicroPage()

describe('dialogs', () => {
  test.each([
    ['//host/pic.PNG', 'img'],
    ['//host/pic.big.jpeg?v=2', 'img'],
    ['//host/clip.mp4', 'video,button'],
    ['//host/stream', 'video'],
    ['', ''],
  ])('the advert slide "%s" shows "%s"', async (imageUrl, elements) => {
    const dialog = await place(DivAdvertDialog, { swiperList: [{ imageUrl }] })
    expect(
      dialog
        .all('.advert > *')
        .map(({ localName }) => localName)
        .join(),
    ).toBe(elements)
  })

  test('the advert has its designed size, unless the window is too low or narrow for it', () => {
    const design = { width: 300, height: 400 }
    expect(advertSize(design, { width: 390, height: 844 })).toEqual({ width: 600, height: 800 })
    const inPixels = { width: 600, height: 800 }
    expect(advertSize(inPixels, { width: 390, height: 844 })).toEqual({ width: 750, height: 1000 })
    updateData({ multipleView: 1.2 })
    expect(advertSize(design, { width: 1024, height: 1300 }).height).toBeCloseTo(457.03125)
    updateData({ multipleView: 2 })
  })

  test('new-customer goods are counted and opened only while in stock', async () => {
    const sent = useBackend()
    const newCustomerGoodsList = ['0', 5].map((stock) => ({ id: 2, spuId: 3, skuId: 4, stock }))
    const dialog = await place(DivNewCostomerDialog, { id: 1, newCustomerGoodsList }, {}, 'newCustomerData')
    await dialog.tap('#new-customer-goods-0')
    expect(showToast).toHaveBeenCalledWith('商品已售罄')
    await dialog.tap('#new-customer-goods-1')
    expect(callsTo(sent, 'add').map(({ body }) => body)).toEqual(['{"newCustomerId":1,"isClickGoods":"1"}'])
    expect(opened()).toMatch(/\?id=3&skuId=4&customerGoodsId=2&customerId=1&source_module=新客弹框$/)
  })

  test.each([
    ['6', '?id=2&seckillHallId=1&categoryId=6'],
    [undefined, '?seckillHallId=1'],
  ])('a flash sale of the category %s opens %s', async (categoryId, query) => {
    const dialog = await place(DivSeckillDialog, {
      id: 1,
      categoryId,
      listSeckillInfo: Array(5).fill({ id: 2 }),
    })
    expect(dialog.all('.item')).toHaveLength(3)
    dialog.all('.item')[0].click()
    expect(opened()).toBe(`/pages/seckill/seckill-list/index${query}`)
  })
})

describe('floating buttons', () => {
  test.each([
    { route: '/pages/home/index', isMember: true, total: 7, asked: 2, text: '7' },
    { route: '/pages/home/index', isMember: true, total: null, asked: 2, text: '0' },
    { route: '/pages/home/index', isMember: false, total: 7, asked: 0, text: '' },
    { route: '/pages/second-tab/index', isMember: true, total: 7, asked: 0, text: '' },
  ])('on $route they ask for the unread count $asked times', async (each) => {
    const { route, isMember, total, asked, text } = each
    reLaunch(route)
    saveToken('token')
    if (isMember) saveUser({ id: 1, erpCid: 1 })
    else saveGuest()
    const sent = useBackend({ '/mallapi/pushinternalmsg/getInternalMsg': ok({ isShow: 1, total }) })
    const buttons = await place(DivPop, {}, {}, 'pageAdvertDialog')
    expect(buttons.text()).toBe(text)
    EventBus.emit('refreshMessage')
    await pass()
    expect(callsTo(sent, 'getInternalMsg')).toHaveLength(asked)
  })

  test('only a small one at the edge makes way', async () => {
    const navButtons = [
      { width: 60, rightSpacing: 10 },
      { width: 200, rightSpacing: 10 },
      { width: 60, rightSpacing: 200 },
      { width: 60 },
    ]
    const buttons = await place(DivPop, { showPop: 1, navButtons }, {}, 'pageAdvertDialog')
    const making = buttons.all('[id^=pop-nav]').map(({ dataset }) => dataset.aside)
    expect(making).toEqual(['false', undefined, undefined, undefined])
  })

  test('a missing chat link is asked for again, and a guest who follows a link has to sign in', async () => {
    saveGuest()
    const sent = useBackend({ '/mallapi/wxuser/config': ok({}) })
    const navButtons = [{ pageUrl: '/pages/a?b=1' }, { pageUrl: 'customUrl:https://shop.example' }, {}]
    const settings = { cusService: { show: 1 }, showPop: 1, navButtons }
    const buttons = await place(DivPop, settings, {}, 'pageAdvertDialog')
    await buttons.tap('#pop-customer-service')
    expect(callsTo(sent, 'config')).toHaveLength(2)
    const here = opened()
    await buttons.tap('#pop-nav-button-2')
    expect(opened()).toBe(here)
    await buttons.tap('#pop-nav-button-0')
    expect(opened()).toBe('/pages/login/index?reUrl=/pages/a?b=1')
    await buttons.tap('#pop-nav-button-1')
    expect(opened()).toContain('reUrl=/pages/public/webview/webview?url=')
  })
})

describe('the red-packet rain', () => {
  const GAME = '/mallmarket/redpacketrain/game'
  const RAIN = { isPop: true, dayDrawNum: 2, redPacketRainInfo: { id: 8, gameDurationSeconds: 2 } }
  const COUNT_DOWN = 3400
  Element.prototype.animate = () => ({ play() {}, pause() {} }) as Animation

  test.each([
    [undefined, 54],
    [5, 27],
    ['7', 37],
  ])('%s seconds have %i packets, none over another', (gameDurationSeconds, count) => {
    const { packets } = buildRain({ gameDurationSeconds }, Array(60).fill({}))
    const overlaps = packets.filter((a) =>
      packets.some((b) => a !== b && Math.abs(a.x - b.x) < 136 && Math.abs(a.y - b.y) < 300),
    )
    expect([packets.length, overlaps]).toEqual([count, []])
  })

  test('fillers hold points only for the type 1, and only prizes with an id are reported', () => {
    const prizes = [{ prizeDistributionId: 0 }, { prizeDistributionId: '41' }]
    const { packets } = buildRain(
      { guaranteedPrizeType: '1', guaranteedPrizeMin: 3, guaranteedPrizeMax: 3 },
      prizes,
    )
    expect(catchOf(packets, 8)).toEqual({ point: 52 * 3, prizeDistributionIds: ['41'], actId: 8 })
    expect(buildRain({ guaranteedPrizeType: 2 }, []).packets.every(({ isEmpty }) => isEmpty)).toBe(true)
  })

  test('the game waits for its prizes; without them it goes back to the invitation', async () => {
    const slow = held()
    const sent = useBackend({ [`${GAME}/lotteries`]: slow.respond })
    const dialog = await place(DivRedPacketDialog, RAIN)
    await dialog.tap('#red-pop-join')
    await pass(20_000)
    expect(dialog.all('.packet button')).toEqual([])
    await slow.release(REFUSED)
    expect(dialog.all('#red-pop-join')).toHaveLength(1)
    expect(callsTo(sent, 'finish')).toEqual([])
  })

  test('a game survives a new record and a covered page, and its failed report is sent again by a tap', async () => {
    const responses: Record<string, object> = {
      [`${GAME}/lotteries`]: ok([{ name: '券', prizeDistributionId: '41' }]),
      [`${GAME}/finish`]: REFUSED,
    }
    const sent = useBackend(responses)
    const dialog = await place(DivRedPacketDialog, RAIN)
    await dialog.tap('#red-pop-join')
    await pass(COUNT_DOWN)
    await pass(100)
    dialog.all('.packet button').forEach((packet) => packet.click())

    navigateTo('/pages/micro-page/index?id=2')
    await dialog.give({ ...RAIN, isPop: false })
    await pass(10_000)
    expect(dialog.text()).toContain('已抢红包：1倒计时：2')
    navigateBack()
    await pass()
    await pass(3000)
    expect(dialog.text()).toContain('奖励还未确认到账')
    expect(dialog.text()).not.toContain('太遗憾了')

    responses[`${GAME}/finish`] = ok({ remainChance: 1 })
    await dialog.tap('重试')
    expect(dialog.text()).toContain('太遗憾了，没抽中奖品')
    expect(callsTo(sent, 'finish').map(({ body }) => body)).toEqual(
      Array(2).fill('{"point":0,"prizeDistributionIds":["41"],"actId":8}'),
    )
    await dialog.tap('#red-result-draw-again')
    expect(dialog.text()).toBe('1')
  })
})
