// @vitest-environment happy-dom
import { describe, expect, test, vi } from 'vitest'
import type { MixedFeedItem } from '@/api/records/feed'
import { cardsOf, categoryUrl, formatTime } from '@/components/feed/cards'
import FeedGoods from '@/components/feed/FeedGoods.vue'
import { refreshShown, topPage } from '@/platform/pages'
import { $EventBus } from '@/store/event-bus'
import { useBackend, type Sent } from '../../../tests/backend'
import {
  callsTo,
  held,
  ok,
  pass,
  place,
  reachBottom,
  REFUSED,
  signInMember,
  useMicroPage,
} from '../../../tests/blocks'
import { eventually } from '../../../tests/eventually'
import DivGoodsGroups from './goods-groups/DivGoodsGroups.vue'
import DivGoods from './goods/DivGoods.vue'
import DivSeckill from './sales/DivSeckill.vue'

vi.mock('@/platform/dialogs')
useMicroPage()

const GROUPS = '/mallapi/goodsspu/pageByGroupId'
const RECOMMENDED = '/mallapi/ar/getRecommendList'
const FEED = '/mallapi/product/page'

const goods = (length: number) =>
  Array.from({ length }, (_, index) => ({ id: index + 1, name: `商品${index + 1}` }))
const feedOf = (length: number) => goods(length).map((goodsInfo): MixedFeedItem => ({ type: 1, goodsInfo }))
const pages = (sent: Sent[]) => sent.map(({ query }) => Number(query.current))

const paged =
  (all: object[], total = 0) =>
  ({ query: { current, size } }: Sent) =>
    ok({ records: all.slice((Number(current) - 1) * Number(size), Number(current) * Number(size)), total })

describe('the goods block', () => {
  const three = (value: object, props = {}) => place(DivGoods, { showType: 'three', ...value }, props)

  test.each([
    { length: 20, shown: [20, 20, 20] },
    { length: 21, shown: [10, 20, 21] },
    { length: 25, isSwiper: 1, shown: [11, 22, 25] },
    { length: 21, goodsStyle: '2', shown: [21, 21, 21] },
  ])(
    'shows $length picked goods as $shown, and leaves its record whole',
    async ({ length, shown, ...value }) => {
      const goodsList = goods(length)
      const block = await three({ goodsFromType: '1', goodsList, ...value })
      for (const count of shown) {
        expect(block.all('.card')).toHaveLength(count)
        await reachBottom()
      }
      expect(goodsList).toHaveLength(length)
    },
  )

  test.each([
    { length: 45, total: 0, asked: [1, 2, 3] },
    { length: 40, total: 0, asked: [1, 2, 3] },
    { length: 40, total: 40, asked: [1, 2] },
  ])(
    'asks groups of $length goods with the total $total for the pages $asked',
    async ({ length, total, asked }) => {
      const sent = useBackend({ [GROUPS]: paged(goods(length), total) })
      const block = await three({ goodsFromType: 7, groupingList: [{ id: 4 }, { id: 5 }] })
      await reachBottom(5)
      expect(pages(sent)).toEqual(asked)
      expect(sent[0].query).toMatchObject({ goodsGroupIds: '4,5', size: '20', searchCount: 'false' })
      expect(block.all('.card')).toHaveLength(length)
    },
  )

  test('asks once at a time, again for a failed page, and from page 1 for another record', async () => {
    const slow = held()
    const responses = { [GROUPS]: slow.respond as (sent: Sent) => object }
    const sent = useBackend(responses)
    const block = await three({ goodsFromType: 7 })
    await reachBottom(2)
    await slow.release(REFUSED)
    expect(block.text()).toContain('加载失败')

    responses[GROUPS] = paged(goods(45))
    await reachBottom(2)
    await block.give({ showType: 'three', goodsFromType: 7 })
    expect(pages(sent)).toEqual([1, 1, 2, 1])
    expect(block.all('.card')).toHaveLength(20)
  })

  test.each([
    { value: { showType: 'nine', goodsFromType: 2 }, shown: 8 },
    { value: { showType: 'nine', goodsFromType: 7 }, shown: 0 },
    { value: { showType: 'unknown', goodsFromType: 2 }, shown: 0 },
  ])('asks for no more goods than $value has room for', async ({ value, shown }) => {
    const sent = useBackend({ [RECOMMENDED]: ok(goods(20)), [GROUPS]: paged(goods(600)) })
    const block = await three(value)
    await reachBottom(3)
    expect([sent.length, block.all('.card').length]).toEqual([1, shown])
  })

  test('goes on to the next page while all that it has is gone', async () => {
    signInMember()
    const gone = Array.from({ length: 40 }, (_, id) => ({ id }))
    const sent = useBackend({
      '/mallapi/usercollect/page': paged([...gone, { id: 41, goodsSpu: goods(1)[0] }]),
    })
    const block = await three({ goodsFromType: 6 })
    await eventually(() => pass(20).then(() => expect(block.all('.card')).toHaveLength(1)))
    expect(pages(sent)).toEqual([1, 2])
  })

  test.each([
    { value: { goodsFromType: 2 }, asked: 3, shown: 6, query: { sceneId: 'sy101', returnCount: '20' } },
    { value: { goodsFromType: 3, goodsList: goods(2) }, asked: 0, shown: 0 },
    {
      value: { goodsFromType: 4 },
      shopId: '9',
      asked: 1,
      shown: 2,
      query: { descs: 'sale_num', shopId: '9' },
    },
    { value: { goodsFromType: 5 }, asked: 1, shown: 2, query: { userId: '0', count: '40' } },
    { value: { goodsFromType: 6 }, asked: 0, shown: 0 },
    { value: { goodsFromType: 6 }, member: true, asked: 1, shown: 1, query: { size: '40', type: '1' } },
    {
      value: { goodsFromType: 7, goodsStyle: 2, goodsPuantity: '6' },
      asked: 1,
      shown: 6,
      query: { size: '6' },
    },
  ])(
    'source $value.goodsFromType asks $asked times',
    async ({ value, shopId, member, asked, shown, query }) => {
      if (member) signInMember()
      const sent = useBackend({
        [RECOMMENDED]: ok(goods(2)),
        [GROUPS]: paged(goods(45)),
        '/mallapi/goodsspu/page': paged(goods(2)),
        '/mallapi/recommendspu/getRecSpuCodeByUserId': ok(goods(2)),
        '/mallapi/usercollect/page': paged([{ id: 8 }, { id: 9, goodsSpu: goods(1)[0] }]),
      })
      const block = await three(value, { shopId })
      await reachBottom(2)
      expect([sent.length, block.all('.card').length]).toEqual([asked, shown])
      if (query) expect(sent[0].query).toMatchObject(query)
    },
  )

  test.each([
    { goodsStyle: 1, asked: [1, 2, 3] },
    { goodsStyle: 2, asked: [1] },
  ])('a feed of short pages with goodsStyle $goodsStyle ends after $asked', async ({ goodsStyle, asked }) => {
    const sent = useBackend({ [FEED]: ok({ records: feedOf(10), total: 30 }) })
    const block = await place(DivGoods, { showType: 'tradeState', goodsStyle })
    await reachBottom(4)
    expect(pages(sent)).toEqual(asked)
    expect(block.text()).toContain('没有更多了')
  })
})

describe('the mixed feed', () => {
  const swiperobj = { type: 'swiper' as const, goodsList: [{ imageUrl: 'a.png' }] }

  test('ranks the goods alone, around the designer’s cards; a missing flag adds no card', () => {
    const cards = cardsOf(feedOf(20), { isSwiper: true, swiperobj, isSpecial: '1', isTheme: 1 }, 20)
    const kinds = cards.map(({ kind }) => kind)
    expect([kinds[0], kinds[1], kinds.indexOf('theme'), kinds.length]).toEqual(['swiper', 'special', 20, 23])
    expect(cards.flatMap((card) => (card.kind === 'goods' && card.rank) || [])).toEqual([
      1, 2, 3, 4, 5, 6, 7, 8, 9, 10,
    ])
    expect(cardsOf([{ type: 1 }, { type: 9 }], { swiperobj }, 3).map(({ kind }) => kind)).toEqual([
      'blank',
      'blank',
    ])
  })

  test.each([
    { item: { estimatedPriceVo: { originalPrice: 59, estimatedPrice: 59 } }, price: '￥59' },
    { item: { priceDown: '12.5' }, price: '￥12.50' },
    { item: {}, price: '' },
  ])('goods without a saving show the price "$price"', async ({ item, price }) => {
    const card = await place(
      FeedGoods,
      { id: 1, name: '', ...item },
      { look: { bottomPriceStyle: 2 }, showimage: true },
      'goods',
    )
    expect(card.text()).toBe(price)
  })

  test('writes durations and category links', () => {
    expect([59, 60, 3600, 3725].map(formatTime)).toEqual(['00:59', '01:00', '01:00:00', '01:02:05'])
    expect(categoryUrl({ id: 7, name: 'A&B', hierarchy: '3' })).toMatch(/\?title=A%26B&categoryThird=7$/)
    expect(categoryUrl({ id: 7, name: 'A', hierarchy: '6' })).toMatch(/\?title=A$/)
  })
})

test('goods groups load a first recommended tab, each other tab once, and offer the lottery to their page', async () => {
  const slow = held()
  const sent = useBackend({ [RECOMMENDED]: ok(goods(3)), [GROUPS]: slow.respond })
  const lottery = vi.fn()
  const stop = $EventBus.on('handleNyRedPacket', lottery)
  const block = await place(DivGoodsGroups, {
    isShowLottery: '1',
    activityType: '1',
    navButtons: [
      { contentSet: { showType: 'three', contentStyle: '3', airecType: 'x' } },
      { pageSize: 6, contentSet: { showType: 'three', contentStyle: '2', groupingList: '4,5' } },
    ],
  })
  stop()
  expect(lottery.mock.calls).toEqual([['1', topPage.value]])
  expect(block.all('.card')).toHaveLength(3)

  for (const tab of [1, 0, 1]) await block.tap(`#goods-group-tab-${tab}`)
  await slow.release(ok({ records: goods(6) }))
  await reachBottom()
  expect(sent.map(({ query }) => query)).toEqual([
    { sceneId: 'x' },
    { current: '1', size: '6', goodsGroupIds: '4,5' },
    { current: '2', size: '6', goodsGroupIds: '4,5' },
  ])
})

test('a sale that nobody responds to, at first or when it begins, waits for the server', async () => {
  const hall = { id: 1, listSeckillInfo: [{ name: '口红', seckillPrice: 9 }] }
  const responses = { '/mallapi/seckillhall/nowList': new Error('offline') as object }
  useBackend(responses)
  const block = await place(DivSeckill, {})
  responses['/mallapi/seckillhall/nowList'] = ok([{ ...hall, beginSecond: 3 }])
  await pass(3500)
  expect(block.text()).toContain('距离开始')
  responses['/mallapi/seckillhall/nowList'] = new Error('offline')
  await pass(6000)
  expect(block.text()).toContain('距离开始')
  responses['/mallapi/seckillhall/nowList'] = ok([{ ...hall, remainSecond: 60 }])
  await pass(8000)
  expect(block.text()).toContain('距离结束还有')

  const over = { ...hall, remainSecond: 0 }
  responses['/mallapi/seckillhall/nowList'] = ok([over])
  await pass(61_000)
  expect(block.text()).toContain('已结束')
  responses['/mallapi/seckillhall/nowList'] = ok([over, { ...hall, remainSecond: 60 }])
  refreshShown()
  await pass()
  expect(block.text()).toContain('距离结束还有')
})

test('a flash sale keeps its goods from its start to its end, and says when no hall follows', async () => {
  const item = { name: '口红', seckillPrice: 9, salesPrice: 0, goodsSku: { salesPrice: 59 } }
  const next = { id: 2, remainSecond: 5, listSeckillInfo: [{ ...item, name: '跑鞋' }] }
  const halls = [[{ id: 1 }, next, { id: 7, remainSecond: 5, listSeckillInfo: [item] }], [next], []]
  const sent = useBackend({
    '/mallapi/seckillinfo/page': ok({ records: [{ ...item, seckillHall: { beginSecond: 3 } }] }),
    '/mallapi/seckillhall/nowList': () => ok(halls.shift()),
  })
  const block = await place(DivSeckill, { seckillId: 7 })
  expect(sent[0].query).toMatchObject({ seckillHallId: '7', size: '30', ascs: 'sort' })
  expect(block.text()).toMatch(/距离开始.*￥59/)
  await pass(5000)
  expect(block.text()).toMatch(/距离结束还有00:00:0.*口红/)
  await pass(6000)
  expect(block.text()).toMatch(/距离结束还有00:00:0.*跑鞋/)
  await pass(7000)
  expect(block.text()).toContain('已结束')

  // A block for a certain hall stays as it is when its page shows again.
  refreshShown()
  await pass()
  expect(callsTo(sent, 'nowList')).toHaveLength(3)
})
