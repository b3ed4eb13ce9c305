import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { defineComponent, h, nextTick, ref, type PropType } from 'vue'
import { pageNameStack } from '@/analytics/titles'
import * as track from '@/analytics/track'
import type { PageBlock, PageSettings } from '@/api/records/design'
import { appEvents } from '@/platform/hub'
import { getCurrentPages, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { runHooks } from '@/platform/pages/stack'
import { $EventBus, EventBus } from '@/store/event-bus'
import { globalData } from '@/store/global-data'
import { updateData } from '@/store/store'
import { saveGuest, saveUser } from '@/store/user'
import { useBackend, type Sent } from '../../../tests/backend'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import { dialogs, type DialogName } from './dialogs'
import MicroHost from './micro/DivComponents.vue'
import TabHost from './tab/DivComponents.vue'

vi.mock('@/platform/dialogs')

const ok = (data: unknown) => ({ code: 0, data })
const REFUSED = { code: 1 }
const DESIGN = '/mallapi/pagedevise/detail'
const NEW_CUSTOMER = '/mallmarket/newcustomer/pop'
const RAIN = '/mallmarket/redpacketrain/game/pop'
const COUPONS = '/mallapi/userinfo/couponNum'
const BIRTHDAY = '/vrm-customer-api/rest'

const band = (title: string): PageBlock => ({ id: 1, componentName: 'headdivComponent', data: { title } })
const tabs = (ids: number[], more = {}): PageBlock => ({
  id: 1,
  componentName: 'goodsCategoryComponent',
  data: {
    navButtons: ids.map((id) => ({
      navName: '页签',
      isNewPage: '0',
      pageUrl: `/pages/micro-page/index?id=${id}`,
    })),
    ...more,
  },
})
const designed = (componentsList: PageBlock[], pageAdvertDialog?: PageSettings) =>
  ok({ id: 1, pageName: '首页', pageComponent: { componentsList, pageAdvertDialog } })

let root: HTMLElement
let sent: Sent[]
let responses: NonNullable<Parameters<typeof useBackend>[0]>

async function open(host: typeof TabHost | typeof MicroHost, given: typeof responses, props = {}) {
  sent = useBackend((responses = { [BIRTHDAY]: REFUSED, ...given }))
  root = mount(host, { microId: '1', ...props }).root
  await settled()
}

const texts = (selector: string) =>
  [...root.querySelectorAll(selector)].map((each) => each.textContent!.trim())
const asked = (path: string) => sent.filter(({ url }) => url.pathname === path)
async function tap(selector: string, index = 0) {
  root.querySelectorAll<HTMLElement>(selector)[index].click()
  await settled()
}
const pull = () => (runHooks(topPage.value!, 'pullDownRefresh'), settled())
const showAgain = () => (EventBus.emit('refreshNewCustomerDialog'), settled())

beforeEach(() => {
  standAllPages()
  reLaunch('/pages/home/index')
  saveUser({ id: 5, erpCid: 7, userCode: 'QH7' })
  updateData({ isSession: true, isLogin: true })
})
afterEach(unmountLast)

describe('loading and swapping', () => {
  const pages: Record<string, PageBlock[]> = {
    1: [band('标题'), tabs([1, 2, 3]), band('一')],
    2: [band('它的标题'), band('二'), tabs([2, 3], { selectPoi: 0 }), band('二下')],
    3: [band('它的标题'), band('三')],
  }
  const store = { [DESIGN]: ({ query }: Sent) => designed(pages[query.id]) }
  const ids = () => asked(DESIGN).map(({ query }) => query.id)

  test('a swap cuts below its own block, whatever the ids; a pull repeats it; the first tab loads the page', async () => {
    await open(TabHost, store)
    await tap('#category-nav-1')
    expect(texts('.band')).toEqual(['二', '二下'])
    await tap('#category-nav-1', 1)
    expect(texts('.band')).toEqual(['二', '三'])
    await pull()
    expect(asked(COUPONS)).toHaveLength(1)

    await tap('#category-nav-0')
    expect(texts('.band')).toEqual(['一'])
    expect(ids()).toEqual(['1', '2', '3', '3', '1'])
    expect(asked(COUPONS)).toHaveLength(2)
  })

  test('the response to an older choice is dropped, and a failed swap is retried by a pull', async () => {
    await open(TabHost, store)
    let respond = () => {}
    responses[DESIGN] = () => new Promise((done) => (respond = () => done(designed(pages[2]))))
    await tap('#category-nav-1')
    responses[DESIGN] = REFUSED
    await tap('#category-nav-2')
    respond()
    await settled()
    const marked = () => root.querySelector('[aria-selected=true]')!.id
    expect([texts('.band'), marked()]).toEqual([['一'], 'category-nav-0'])

    responses[DESIGN] = store[DESIGN]
    await pull()
    expect([texts('.band'), marked()]).toEqual([['三'], 'category-nav-2'])
  })

  test.each([
    [0, ['1', '1', '1'], '一'],
    [2, ['1', '3', '3'], '三'],
    [9, ['1', '1'], '一'],
  ])('the preselected tab %i is applied once', async (selectPoi, fetched, shown) => {
    const own = [tabs([1, 2, 3], { selectPoi }), band('一')]
    await open(TabHost, { [DESIGN]: ({ query }: Sent) => designed(query.id === '1' ? own : pages[query.id]) })
    await pull()
    expect(ids()).toEqual(fetched)
    expect(texts('.band')).toEqual([shown])
  })

  test('the blocks below stay as they are while the preselected first tab reads its page again', async () => {
    const page = designed([tabs([1, 2], { selectPoi: 0 }), band('一')])
    let respond = () => {}
    const again = new Promise((done) => (respond = () => done(structuredClone(page))))
    await open(TabHost, { [DESIGN]: () => (asked(DESIGN).length > 1 ? again : page) })
    const below = root.querySelector('.band')
    respond()
    await settled()
    expect(root.querySelector('.band')).toBe(below)
  })

  test('a refused page is one that failed, and not one that was never built', async () => {
    await open(TabHost, { [DESIGN]: { code: 90001, msg: '系统繁忙', data: null } })
    expect(root.textContent).toContain('页面加载失败')
  })

  test('without an id nothing is sent; a page has one name for as long as it stands', async () => {
    const microId = ref('0')
    sent = useBackend(store)
    root = mount(() => h(TabHost, { microId: microId.value })).root
    await pull()
    expect(ids()).toEqual([])
    expect(root.textContent).toMatch(/^微页面.*该页面未搭建或者未发布/)

    microId.value = '1'
    await settled()
    await pull()
    expect(pageNameStack.top()).toBe('首页')
    unmountLast()
    expect(pageNameStack.top()).toBeUndefined()
  })

  test('the tabs draw fewer types than micro-pages', async () => {
    const list = [band('标题'), { id: 2, componentName: 'titleTextComponent', data: { title: '小标题' } }]
    await open(TabHost, { [DESIGN]: designed(list) })
    expect(texts('h2')).toEqual([])
    unmountLast()
    await open(MicroHost, { [DESIGN]: designed(list) })
    await vi.dynamicImportSettled()
    await settled()
    expect(texts('h2')).toEqual(['小标题'])
  })

  test.each([
    [1, { title: '好物', imageUrl: 'a.png' }],
    ['0', { title: '首页', imageUrl: '' }],
  ])('the share card with shareShow %j is made for the user of the moment', async (shareShow, look) => {
    await open(TabHost, { [DESIGN]: designed([], { shareShow, shareTitle: '好物', shareImageUrl: 'a.png' }) })
    const card = () => runHooks(getCurrentPages()[0], 'share')[0]
    navigateTo('/pages/micro-page/index?id=9')
    expect(card()).toEqual({ ...look, path: 'pages/home/index?id=1&sharer_user_code=QH7' })
    saveGuest()
    expect(card()).toEqual({ ...look, path: 'pages/home/index?id=1' })
  })

  test('a micro-page with the inflation game refreshes it, and reports when it is shared', async () => {
    const report = vi.spyOn(track, 'senTrack').mockImplementation(() => {})
    const refreshed = vi.fn()
    const stop = EventBus.on('divSwell', refreshed)
    const onCanMicroPageShare = vi.fn()
    await open(
      MicroHost,
      { [DESIGN]: designed([{ id: 1, componentName: 'swellComponent' }], { canShare: 2 }) },
      { onCanMicroPageShare },
    )
    await pull()
    stop()
    expect(refreshed).toHaveBeenCalledOnce()
    expect(onCanMicroPageShare).toHaveBeenCalledWith(2)
    expect(runHooks(topPage.value!, 'share')[0]).toMatchObject({ title: '首页' })
    expect(report).toHaveBeenCalledWith('ActivityPageShareOrCollect', { action_type: '分享' })
  })
})

describe('pop-ups', () => {
  const NAMES = {
    divNewCostomerDialog: 'newcustomer',
    divBirthdayDialog: 'birthday',
    divRedPacketDialog: 'rain',
    divSeckillDialog: 'seckill',
    PopLottery: 'lottery',
    divCouponnumDialog: 'coupons',
    divAdvertDialog: 'advert',
    divDistributionDialog: 'distribution',
  }
  beforeEach(() => {
    for (const [dialog, name] of Object.entries(NAMES)) {
      dialogs[dialog as DialogName] = defineComponent({
        props: { lotteryId: [String, Number], onClose: Function as PropType<() => void> },
        setup: (props) => () => h('dialog', { onClick: props.onClose }, name + (props.lotteryId ?? '')),
      })
    }
    dialogs.divPop = ({ onShowRedpackage }: { onShowRedpackage: () => void }) =>
      h('aside', { onClick: onShowRedpackage })
  })

  const up = () => texts('dialog')
  async function closeAll() {
    const seen: string[] = []
    while (up().length) {
      seen.push(...up())
      await tap('dialog')
    }
    return seen
  }

  const ALL: PageSettings = {
    showAdvertDialog: 1,
    newcustomerinfo: { isShow: 1, newcustomerId: 3 },
    lottery: { isShow: 1, lotteryId: 9 },
  }
  const GOODS = ok({ activityType: 1, newCustomerGoodsList: [{ id: 1 }] })
  const OWN_LOTTERY = ok({ activityType: 2, actId: 4 })

  test('the first one shows at once, the others by priority, and only a new offer comes after it', async () => {
    await open(TabHost, {
      [DESIGN]: designed([], ALL),
      [RAIN]: ok({ isPop: true }),
      [NEW_CUSTOMER]: GOODS,
      [COUPONS]: ok(2),
      '/mallapi/distributionuser/distributionUserInitialLogin': ok({ isShow: 1 }),
    })
    expect(await closeAll()).toEqual(['rain', 'newcustomer', 'lottery9', 'coupons', 'advert', 'distribution'])
    await pull()
    expect(up()).toEqual([])

    responses[COUPONS] = ok(5)
    responses[DESIGN] = designed([], { ...ALL, swiperList: [{ imageUrl: 'another.png' }] })
    await pull()
    expect(await closeAll()).toEqual(['coupons', 'advert'])

    // One coupon was used, the count failed, and another coupon came.
    for (const [response, news] of [
      [ok(4), []],
      [REFUSED, []],
      [ok(4), []],
      [ok(5), ['coupons']],
    ] as const) {
      responses[COUPONS] = response
      await pull()
      expect(await closeAll()).toEqual(news)
    }

    responses[RAIN] = ok({ isPop: true, redPacketRainInfo: { id: 'this evening' } })
    await showAgain()
    expect(await closeAll()).toEqual(['rain'])
    responses[RAIN] = ok({ isPop: false })
    await tap('aside')
    expect(up()).toEqual(['rain'])
  })

  test('the page shows before its pop-ups have their responses', async () => {
    let respond!: () => void
    const count = new Promise((done) => (respond = () => done(ok(2))))
    await open(TabHost, { [DESIGN]: designed([band('标题'), band('一')]), [COUPONS]: () => count })
    expect(texts('.band')).toEqual(['一'])
    expect(root.querySelector('.skeleton')).toBeNull()
    respond()
    await settled()
    expect(up()).toEqual(['coupons'])
  })

  test('one whose guard does not hold lets the others pass', async () => {
    updateData({ isSession: false })
    await open(TabHost, { [DESIGN]: designed([], ALL), [COUPONS]: ok(2) })
    expect(await closeAll()).toEqual(['coupons', 'advert'])
    updateData({ isSession: true })
    await nextTick()
    expect(await closeAll()).toEqual(['lottery9'])
  })

  test.each([
    [
      'a birthday gift takes the place of the advert',
      { [BIRTHDAY]: ok({ totalAmount: 50 }) },
      {},
      ['birthday'],
    ],
    ['a member without a gift gets the advert', { [BIRTHDAY]: ok(null) }, {}, ['advert']],
    ['a gift of nothing is none', { [BIRTHDAY]: ok({ totalAmount: '0.00' }) }, {}, ['advert']],
    ['only on the home tab', { [BIRTHDAY]: ok({ totalAmount: 50 }) }, { divType: 'micro' }, ['advert']],
    ['a failed count stops nothing', { [COUPONS]: REFUSED }, {}, ['advert']],
    ['the advert has had its chance', {}, { dialogIsShowing: false }, []],
  ])('%s', async (_name, given, props, expected) => {
    await open(TabHost, { [DESIGN]: designed([], { showAdvertDialog: 1 }), ...given }, props)
    expect(await closeAll()).toEqual(expected)
  })

  test.each([
    ['tab', TabHost, '1'],
    ['micro-page', MicroHost, '2'],
  ])('the advert of a %s that loads twice at once shows as often as it may', async (_name, host, microId) => {
    const limited = { showAdvertDialog: 1, intervalTime: 24, intervalNumber: 2 }
    for (const expected of [['advert'], ['advert'], []]) {
      await open(host, { [DESIGN]: designed([tabs([1, 2], { selectPoi: 0 })], limited) }, { microId })
      expect([asked(DESIGN).length, up()]).toEqual([2, expected])
      unmountLast()
    }
  })

  test('an advert counts as shown once it is seen', async () => {
    const store = { [DESIGN]: designed([], { showAdvertDialog: 1, intervalTime: 24, intervalNumber: 1 }) }
    const visit = async (given: typeof responses) => {
      await open(TabHost, { ...store, ...given }, { microId: '3' })
      const seen = up()
      unmountLast()
      return seen
    }
    expect(await visit({ [COUPONS]: ok(2) })).toEqual(['coupons'])
    const leave = () => (navigateTo('/pages/micro-page/index?id=9'), REFUSED)
    expect(await visit({ [COUPONS]: leave })).toEqual(['advert'])
    reLaunch('/pages/home/index')
    globalData.showOpenScreen = true
    expect(await visit({})).toEqual(['advert'])
    globalData.showOpenScreen = false
    expect([await visit({}), await visit({})]).toEqual([['advert'], []])
  })

  test('an advert goes when its tab shows a page without one', async () => {
    const offered: Record<string, number> = { 1: 1, 2: 0 }
    useBackend({
      [BIRTHDAY]: REFUSED,
      [DESIGN]: ({ query }: Sent) => designed([], { showAdvertDialog: offered[query.id] }),
    })
    const microId = ref('1')
    root = mount(() => h(TabHost, { microId: microId.value })).root
    await settled()
    expect(up()).toEqual(['advert'])
    microId.value = '2'
    await settled()
    expect(up()).toEqual([])
  })

  test('nobody asks about a guest, and the app hears that no advert comes', async () => {
    saveGuest()
    const heard = vi.fn()
    const stop = appEvents.on('showBottomBar', heard)
    await open(TabHost, { [DESIGN]: designed([], { ...ALL, showAdvertDialog: 0 }) })
    await showAgain()
    stop()
    expect(sent.map(({ url }) => url.pathname)).toEqual([DESIGN, '/mallapi/seckillhall/nowList', RAIN])
    expect(heard).toHaveBeenCalledOnce()

    updateData({ isSession: false })
    await tap('aside')
    expect(topPage.value!.route).toBe('pages/login/index')
  })

  test.each([
    [[0, 3], ['seckill']],
    [[2, 3], []],
  ])('halls with %j goods', async (sizes, expected) => {
    const halls = sizes.map((length) => ({ listSeckillInfo: Array.from({ length }, () => ({})) }))
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    await open(TabHost, { '/mallapi/seckillhall/nowList': ok(halls) })
    await vi.advanceTimersByTimeAsync(500)
    expect(up()).toEqual(expected)
  })

  test("a tab keeps a new customer's lottery on screen, with what was won, and then offers the page's own", async () => {
    await open(TabHost, {
      [DESIGN]: designed([], { ...ALL, showAdvertDialog: 0 }),
      [NEW_CUSTOMER]: OWN_LOTTERY,
    })
    responses[NEW_CUSTOMER] = ok(null)
    await showAgain()
    expect(await closeAll()).toEqual(['lottery4'])
    await showAgain()
    expect(up()).toEqual(['lottery9'])
  })

  test("a micro-page forgets a new customer's lottery, and closes only that", async () => {
    for (const [lottery, left] of [
      [ALL.lottery, ['lottery9']],
      [undefined, []],
    ] as const) {
      await open(MicroHost, {
        [DESIGN]: designed([], { ...ALL, lottery, showAdvertDialog: 0 }),
        [NEW_CUSTOMER]: OWN_LOTTERY,
      })
      expect(up()).toEqual(['lottery4'])
      responses[NEW_CUSTOMER] = ok(null)
      await showAgain()
      expect(up()).toEqual(left)
      unmountLast()
    }
  })

  test('a micro-page shows several at once, and a closed one stays closed', async () => {
    await open(MicroHost, { [DESIGN]: designed([], ALL), [NEW_CUSTOMER]: GOODS })
    expect(up()).toEqual(['advert', 'newcustomer', 'lottery9'])
    await tap('dialog', 1)
    for (const response of [ok(null), GOODS]) {
      responses[NEW_CUSTOMER] = response
      await showAgain()
    }
    expect(up()).toEqual(['advert', 'lottery9'])
  })

  test("only a micro-page's own block raises its red-packet lottery", async () => {
    await open(MicroHost, {
      [DESIGN]: designed([]),
      '/mallmarket/actinfo/pop': ok({ isRafflePop: 1, actId: 6 }),
    })
    const own = topPage.value
    navigateTo('/pages/micro-page/index?id=2')
    $EventBus.emit('handleNyRedPacket', 2, topPage.value)
    $EventBus.emit('handleNyRedPacket', 1, own)
    await settled()
    expect(up()).toEqual([])
    $EventBus.emit('handleNyRedPacket', '2', own)
    await settled()
    expect(up()).toEqual(['lottery6'])
  })
})
