import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { h, shallowRef, type Component } from 'vue'
import { getFileType } from '@/components/kit/media/media'
import { showModal, showToast } from '@/platform/dialogs'
import { navigateBack, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { askForPermissions, holdsPermission, openAppSettings } from '@/platform/permissions'
import { scanCode } from '@/platform/scanner'
import { readStorage, writeStorage } from '@/platform/storage'
import { system } from '@/platform/system'
import { EventBus } from '@/store/event-bus'
import { useBackend, type Sent } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import DivAdvert from './advert/DivAdvert.vue'
import DivArticleList from './article-list/DivArticleList.vue'
import DivGoodsCategory from './category/DivGoodsCategory.vue'
import DivImage from './image/DivImage.vue'
import { gridOf } from './nav-button/grid'
import DivSearch from './search/DivSearch.vue'
import { useScan } from './search/scan'
import { useHintWords } from './search/words'
import { pushesOf } from './swiper/banner'
import { useSwiperGoods } from './swiper/goods'
import type { SwiperValue } from './swiper/value'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/scanner')
vi.mock('@/platform/permissions')

const HOME = '/pages/home/index'
const ok = (data: unknown) => ({ code: 0, data, ok: true })
const REFUSED = { code: 1 }
const many = (length: number, first = 1) =>
  Array.from({ length }, (_, index) => ({ id: first + index, name: `名${first + index}` }))
const opened = () => decodeURIComponent(topPage.value!.fullPath)

let root: HTMLElement
async function draw(block: Component, value: object, props = {}) {
  root = mount(block, { value, ...props }).root
  await settled()
}
const all = (selector: string) => [...root.querySelectorAll<HTMLElement>(selector)]
const tap = (selector: string) => (all(selector)[0].click(), settled())

beforeEach(() => {
  vi.clearAllMocks()
  system.platform = 'other'
  standAllPages()
  reLaunch(HOME)
})
afterEach(unmountLast)

describe('search', () => {
  const HOT = '/mallapi/os/getHitSearchList'
  const named = (...names: unknown[]) => names.map((name) => ({ name }))

  test('hints at two last searches, then own and hot words, each once, and anew with its record', async () => {
    writeStorage('searchHistory', named('A', 'B', 'C'))
    useBackend({ [HOT]: ok({ result: named('A', 'E', '[object Object]'), request_id: 'r1' }) })
    const value = shallowRef({ texts: named('B', {}, 'D') })
    const words = useHintWords(() => value.value)
    await settled()
    expect(words.value).toEqual(['A', 'B', 'D', 'E'])
    expect(readStorage('searchPlaceholderRequestid')).toBe('r1')

    useBackend({ [HOT]: REFUSED })
    value.value = { texts: named('F') }
    await settled()
    expect(words.value).toEqual(['A', 'B', 'F'])
  })

  test('a tapped word goes with the user to the search page', async () => {
    writeStorage('searchHistory', [])
    useBackend()
    await draw(DivSearch, { texts: named('口红') })
    await tap('#search-placeholder-0')
    expect([opened(), readStorage('searchPlaceholderText')]).toEqual(['/pages/base/search/index', '口红'])
  })

  test.each([
    ['690', ok(many(1)), '/pages/goods/goods-detail/index?id=1&source_module=搜索'],
    ['690', ok(many(2)), `/pages/goods/goods-code-list/index?goodsList=${JSON.stringify(many(2))}`],
    ['见https://a', ok(null), '/pages/micro-page/index?id=2'],
    ['http://a', ok(null), '该商品不存在'],
    ['', ok(null), '未识别到内容'],
    ['690', { code: 0, data: many(1) }, HOME],
    [undefined, ok(many(1)), HOME],
  ])('the scanned text %j', async (text, found, outcome) => {
    useBackend({
      '/mallapi/goodsspu/getSpuByBarCode': found,
      '/mallapi/qrcodequery/query': ok('/pages/micro-page/index?id=2'),
    })
    vi.mocked(scanCode).mockResolvedValue(text)
    await useScan().scan()
    expect(vi.mocked(showToast).mock.lastCall?.[0] ?? opened()).toBe(outcome)
  })

  test.each([
    ['held', { scans: 1, asks: 1, dialogs: 0 }],
    ['refused', { scans: 1, asks: 1, dialogs: 0 }],
    ['barred', { scans: 0, asks: 1, dialogs: 1 }],
  ] as const)('on Android a camera that is %s decides', async (state, { scans, asks, dialogs }) => {
    system.platform = 'android'
    vi.mocked(scanCode).mockResolvedValue(undefined)
    vi.mocked(holdsPermission).mockResolvedValue(false)
    vi.mocked(askForPermissions).mockResolvedValue(state)
    const { scan, asking } = useScan()
    await scan()
    expect(askForPermissions).toHaveBeenNthCalledWith(1, ['camera', 'photos'])
    expect(
      [scanCode, askForPermissions, showModal, openAppSettings].map(
        (each) => vi.mocked(each).mock.calls.length,
      ),
    ).toEqual([scans, asks, dialogs, dialogs])
    expect(asking.value).toBe(false)
  })

  test.each([
    ['can still choose a picture or type', () => {}, 1],
    ['by following a link sees its page', () => navigateTo('/pages/article/article-list/index'), 0],
  ])('whoever leaves the camera barred %s', async (_what, leave, scans) => {
    system.platform = 'android'
    vi.mocked(scanCode).mockResolvedValue(undefined)
    vi.mocked(holdsPermission).mockResolvedValue(false)
    vi.mocked(askForPermissions).mockResolvedValue('barred')
    vi.mocked(showModal).mockImplementationOnce(async () => {
      leave()
      return false
    })
    await useScan().scan()
    expect(scanCode).toHaveBeenCalledTimes(scans)
    expect(openAppSettings).not.toHaveBeenCalled()
  })
})

describe('category tabs', () => {
  const LIST = '/pages/goods/goods-list/index'

  test.each([
    [LIST, `${LIST}?key=%E7%BA%A2%26%E9%BB%91`],
    [`${LIST}?title=a`, `${LIST}?title=a&key=%E7%BA%A2%26%E9%BB%91`],
  ])('a rolling word of %s opens its link, not its tab', async (pageUrl, address) => {
    const onGetpage = vi.fn()
    await draw(
      DivGoodsCategory,
      { navButtons: [{ navName: ';红&黑;;B', pageUrl, isNewPage: 0 }] },
      { onGetpage },
    )
    await tap('#category-swiper-0')
    expect(topPage.value!.fullPath).toBe(address)
    expect(onGetpage).not.toHaveBeenCalled()
  })

  test('a tab that opens a page does not become current', async () => {
    await draw(DivGoodsCategory, { navButtons: [{ isNewPage: 0 }, { pageUrl: LIST }] })
    await tap('#category-nav-1')
    expect([opened(), readStorage('param-goods-category-index')]).toEqual([LIST, 0])
    expect(all('[aria-selected=true]')[0].id).toBe('category-nav-0')
  })
})

describe('pictures and icons', () => {
  test.each([
    ['//a.b/c.d.JPEG?x=1.mp4', 'image'],
    ['/own/clip.MP4#t=1', 'video'],
    ['https://a.png/file', undefined],
    ['', undefined],
  ])('%j is of the kind %s', (url, kind) => expect(getFileType(url)).toBe(kind))

  test("a video's sound is switched without following its link; a page with its own video gets none", async () => {
    const value = { imageUrl: 'a.mp4', isMute: 0, pageUrl: '/pages/micro-page/index?id=2' }
    await draw(DivImage, value)
    await tap('#videoMuteBtn')
    expect([all('#videoUnmuteBtn').length, opened()]).toEqual([1, HOME])
    unmountLast()
    await draw(DivImage, value, { isVideo: true })
    expect(all('video, button')).toEqual([])
  })

  test.each([
    [{ rowNum: '4', swipeRowNum: 2 }, true, [[4, 4], [1]]],
    [{ rowNum: 4, swipeRowNum: 2 }, false, [[9]]],
    [{ rowNum: 0, swipeRowNum: 0 }, true, [[4], [4], [1]]],
  ])('nine icons by %j', (value, isPhone, sizes) => {
    const { pages } = gridOf({ ...value, navButtons: Array(9).fill({}) }, isPhone)
    expect(pages.map((rows) => rows.map(({ length }) => length))).toEqual(sizes)
  })

  test("a banner's neighbours are pushed towards it", () => {
    expect([0, -10, 10].map(pushesOf)).toEqual([
      { left: 58, right: 0 },
      { left: 78, right: 70 },
      { left: 58, right: 58 },
    ])
  })
})

describe('the goods of a swiper', () => {
  const GROUPS = '/mallapi/goodsspu/pageByGroupId'
  const grouped = { goodsFromType: '7', groupingList: [{ id: 12 }, { id: 15 }] }

  test.each([
    [{ goodsFromType: 1, goodsList: many(20) }, 20, 0],
    [{ goodsFromType: 1, goodsList: many(25) }, 10, 0],
    [{ goodsFromType: 1, goodsList: many(25), isSwiper: true }, 11, 0],
    [{ goodsFromType: 3, goodsList: many(5) }, 0, 0],
    [{ ...grouped, goodsStyle: '2', goodsPuantity: 6 }, 6, 1],
  ])('ask for no more (%#)', async (value, shown, requests) => {
    const sent = useBackend({ [GROUPS]: ({ query }: Sent) => ok({ records: many(Number(query.size)) }) })
    const { goodsList, getGroupsGoods } = useSwiperGoods(() => value)
    await settled()
    getGroupsGoods()
    await settled()
    expect([goodsList.value.length, sent.length]).toEqual([shown, requests])
  })

  test('of groups: a failed page is asked for again, a short one ends them, a new record starts anew', async () => {
    const responses = [
      ok({ records: many(10) }),
      REFUSED,
      ok({ records: many(3, 11) }),
      ok({ records: many(2) }),
    ]
    const sent = useBackend({ [GROUPS]: () => responses.shift()! })
    const value = shallowRef<SwiperValue>(grouped)
    const { goodsList, getGroupsGoods } = useSwiperGoods(() => value.value)
    for (let turn = 0; turn < 4; turn++) await settled().then(getGroupsGoods)
    expect(goodsList.value).toHaveLength(13)

    value.value = { ...grouped }
    await settled()
    expect(goodsList.value).toHaveLength(2)
    expect(sent.map(({ query }) => query.current)).toEqual(['1', '2', '2', '1'])
    expect(sent[0].query).toEqual({
      searchCount: 'false',
      current: '1',
      size: '10',
      ascs: '',
      descs: '',
      goodsGroupIds: '12,15',
    })
  })
})

test('articles: categories first, then page by page, only on the page on top and while the block stands', async () => {
  const categories = [{ code: 90001 }, ok({ records: many(2) }), ok({ records: many(2) })]
  const articles = [many(10), undefined, many(10, 11), many(1, 21)]
  const sent = useBackend({
    '/mallapi/articlecategory/page': () => categories.shift()!,
    '/mallapi/articleinfo/page': () => {
      const records = articles.length ? articles.shift() : many(10)
      return records ? ok({ records }) : REFUSED
    },
  })
  const bottom = () => (EventBus.emit('divGoodsGroupsReachBottom', 'true'), settled())
  const value = shallowRef({})
  root = mount(() => h(DivArticleList, { value: value.value })).root
  await settled()

  navigateTo('/pages/micro-page/index?id=2')
  await bottom()
  expect(sent).toHaveLength(1)
  navigateBack()
  for (let turn = 0; turn < 5; turn++) await bottom()
  expect(all('article')).toHaveLength(21)

  await tap('.chips button + button')
  value.value = {}
  await settled()
  unmountLast()
  await bottom()
  expect(sent.map(({ query }) => `${query.categoryId ?? 'all'}/${query.current}`)).toEqual(
    'all/1 all/1 1/1 1/2 1/2 1/3 2/1 all/1 1/1'.split(' '),
  )
})

describe('live goods in hot zones', () => {
  const SECKILL = '/pages/seckill/seckill-list/index'
  const slots = (...links: string[]) => ({
    advertType: 'seckillHotZone',
    swiperList: [{ hotZones: links.map((pageUrl) => ({ pageUrl })) }],
  })
  const responses = {
    '/mallapi/seckillhall/nowSpus': ok(
      many(3).map((goods) => ({ ...goods, seckillHallId: 8, salesPrice: 50 + goods.id })),
    ),
    '/mallapi/bargainhall/nowlist': ok({ bargainInfos: many(5) }),
  }

  test.each([
    ['?from=home&categoryId=12', { categoryId: '12', num: '4' }, '?id=1&seckillHallId=8&categoryId=12'],
    ['?id=12', { categoryId: '12', num: '4' }, '?id=1&seckillHallId=8&categoryId=12'],
    ['?from=home', { num: '4' }, '?seckillHallId=8'],
    ['', { num: '4' }, '?seckillHallId=8'],
  ])('a flash-sale zone with the query %j', async (query, asked, link) => {
    const sent = useBackend(responses)
    await draw(DivAdvert, slots(SECKILL + query))
    expect(sent[0].query).toEqual(asked)
    expect(all('.turn:not(.waiting) del').map(({ textContent }) => textContent)).toEqual([
      '原价￥51',
      '原价￥53',
    ])
    await tap('.goods')
    expect(opened()).toBe(SECKILL + link)
  })

  test('a tap on the home tab renews flash sales, not bargains', async () => {
    const sent = useBackend(responses)
    await draw(DivAdvert, slots(SECKILL, '/pages/bargain/bargain-list/index'))
    EventBus.emit('showcompons')
    await settled()
    expect(sent.map(({ url }) => url.pathname.split('/').at(-1))).toEqual(['nowSpus', 'nowlist', 'nowSpus'])
    expect(all('.bargains .goods')).toHaveLength(2)

    useBackend({ '/mallapi/seckillhall/nowSpus': { code: 90001 } })
    EventBus.emit('showcompons')
    await settled()
    expect(all('.turn')).toHaveLength(3)
  })

  test('a ranking shows six goods with their rounded savings; another record brings its own layout', async () => {
    const goodsSpu = { name: '名', estimatedPriceVo: { originalPrice: 199, estimatedPrice: 169.5 } }
    const unestimated = {
      priceDown: '88.00',
      estimatedPriceVo: { originalPrice: '0.0', estimatedPrice: '0.0' },
    }
    const cutByCents = { estimatedPriceVo: { originalPrice: '5.90', estimatedPrice: '5.50' } }
    let respond!: (ranking: object) => void
    useBackend({ '/mallapi/rankInfo/4': () => new Promise<object>((resolve) => (respond = resolve)) })
    const value = shallowRef<object>({
      advertType: 'tabSwiper',
      swiperList: [{ contentType: 'pop', rankingGoodsId: [{ id: 4 }] }],
    })
    root = mount(() => h(DivAdvert, { value: value.value })).root
    await eventually(() => expect(all('.ranking .bone')).toHaveLength(6))
    expect(root.textContent).not.toContain('请先配置排行榜')
    respond(
      ok({
        rankSpuList: many(8).map(({ id }) => ({
          spuId: id,
          goodsSpu: { 2: unestimated, 3: cutByCents }[id] ?? goodsSpu,
        })),
      }),
    )
    await settled()
    expect(all('.rank').map(({ textContent }) => textContent)).toEqual(['', '', '', '4', '5', '6'])
    expect(all('.prices')[0].textContent).toMatch(/省30\s*￥169.5/)
    expect(all('.prices')[1].textContent).toBe('￥88.00')
    expect(all('.ranking .goods')[2].textContent).toBe('原价￥5.90￥5.50')

    value.value = { advertType: 'oneLineOne', swiperList: [{ hotZones: [{}] }] }
    await settled()
    expect([all('.rank').length, all('#oneline-hot-zone-0-0').length]).toEqual([0, 1])
  })
})
