import { expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { effectScope } from 'vue'
import type { CartLine } from '@/api/records/cart'
import { globalData } from '@/store/global-data'
import { useBackend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'
import { useCartEditing } from './editing'
import { cardGroupsOf, isBuyable, presaleText } from './lines'
import { useCartList } from './list'
import { useSelection } from './selection'

vi.mock('@/platform/dialogs')

const line = (id: string, quantity: number, goods: object = {}): CartLine => ({
  id,
  spuId: id,
  skuId: id,
  quantity,
  goodsSpu: { id, name: id, shelf: '1', ...goods },
  goodsSku: { id, stock: 9, enable: '1', estimatedPriceVo: { estimatedPrice: '19.9' } },
})

const LINES = [
  line('a', 1),
  line('b', 2),
  line('none', 0),
  line('too-many', 10),
  line('presale', 1, { presaleType: 1 }),
  { ...line('unpriced', 1), goodsSku: { id: 'unpriced', stock: 9, enable: '1' } },
]
const OK = { code: 0, data: null }
const REFUSED = { code: 90001, msg: '库存不足' }

async function openCart() {
  // Only in a relay's cart it says how many are left.
  const lines = LINES.map((line) => ({ ...line, surplusNum: 0 }))
  const server = {
    page: (query: Record<string, string>): object => ({
      code: 0,
      data: {
        effectiveData: query.showReducePrice ? [] : [{ shopId: '1', shoppingCartData: lines }],
        shoppingCartSelectVO: query.showReducePrice ? null : { showReducePrice: true },
      },
    }),
    update: (): object => OK,
    estimate: (ids: string): object => ({
      code: 0,
      data: { totalEstimatedPriceVo: { estimatedPrice: ids } },
    }),
  }
  const sent = useBackend({
    '/mallapi/shoppingcart/page': ({ query }) => server.page(query),
    '/mallapi/shoppingcart': () => server.update(),
    '/mallapi/shoppingcart/cartEstimatePrice': ({ query }) => server.estimate(query.ids),
  })
  const cart = effectScope().run(() => {
    const list = useCartList({ isCardList: false })
    const selection = useSelection(list)
    return { list, selection, editing: useCartEditing(list, selection) }
  })!
  await cart.list.load()
  const updates = () =>
    sent.filter(({ method }) => /put/i.test(method)).map(({ body }) => JSON.parse(body!).quantity)
  return { ...cart, server, sent, updates }
}

test('lines that cannot be bought are ticked only while managing, and never counted', async () => {
  const { selection } = await openCart()
  const ticked = () => selection.lines.map(({ id }) => id)
  selection.toggle(LINES[3])
  selection.toggleAll()
  expect([ticked(), selection.isAll, selection.settlePrice]).toEqual([['a', 'b'], true, 59.7])

  selection.isManaging = true
  selection.toggleAll()
  expect([ticked().length, selection.settlePrice]).toEqual([6, 59.7])
  selection.isManaging = false
  expect(ticked()).toEqual(['a', 'b'])
})

test('a relay sells what it has left, also if the goods are off the ordinary shelf', () => {
  const relayed = line('relayed', 2, { shelf: '0' })
  const isSold = (surplusNum?: number) => isBuyable({ ...relayed, surplusNum })
  expect([isSold(), isSold(1), isSold(2)]).toEqual([false, false, true])
})

test('an estimate counts only for the selection that it was asked for', async () => {
  const { selection, server } = await openCart()
  selection.toggle(LINES[0])
  await selection.whenCurrent()
  expect(selection.total?.estimatedPrice).toBe('a')

  for (const answer of [REFUSED, OK]) {
    server.estimate = () => answer
    selection.toggle(LINES[1])
    expect(selection.total).toBeUndefined()
    await selection.whenCurrent()
    expect(selection.total).toBeUndefined()
  }
})

test('lines keep their prices until the next estimate, unless one is unticked or the estimate fails', async () => {
  const { list, selection, server } = await openCart()
  let price = 0
  const estimate = (ids: string) => {
    const cartList = ids.split(',').map((id) => ({ id, goodsSku: { estimatedPriceVo: { price } } }))
    return { code: 0, data: { totalEstimatedPriceVo: { price }, cartList } }
  }
  server.estimate = estimate
  const shown = () => [selection.estimateOf(LINES[0])?.price, selection.total?.price]
  async function settled() {
    await selection.whenCurrent()
    return shown()
  }
  selection.toggle(LINES[0])
  expect(await settled()).toEqual([0, 0])

  for (const change of [() => selection.toggle(LINES[1]), () => list.setQuantity(LINES[0], 3)]) {
    price++
    void change()
    expect(shown()).toEqual([price - 1, undefined])
    expect(await settled()).toEqual([price, price])
  }
  selection.toggle(LINES[1])
  expect(shown()).toEqual([undefined, undefined])
  expect(await settled()).toEqual([price, price])

  const lost = () => Promise.reject(new TypeError('Failed to fetch'))
  for (const [fail, quantity] of [[() => REFUSED, 4] as const, [lost, 5] as const]) {
    server.estimate = fail
    void list.setQuantity(LINES[0], quantity)
    expect(await settled()).toEqual([undefined, undefined])
    server.estimate = estimate
    selection.estimateAgain()
    expect(await settled()).toEqual([price, price])
  }
})

test('an estimate that fails takes nothing away from lines that have stayed as they were', async () => {
  const { selection, server } = await openCart()
  selection.toggle(LINES[0])
  await selection.whenCurrent()
  server.estimate = () => REFUSED
  selection.estimateAgain()
  await selection.whenCurrent()
  expect(selection.total?.estimatedPrice).toBe('a')
})

const priced = (estimatedPrice: string) => ({ code: 0, data: { totalEstimatedPriceVo: { estimatedPrice } } })

test('a settle waits for the newest estimate, and asks once more for one that fails', async () => {
  const { selection, server } = await openCart()
  const responses: ((response: object) => void)[] = []
  server.estimate = () => new Promise<object>((resolve) => responses.push(resolve))
  const asked = (count: number) => eventually(() => expect(responses).toHaveLength(count))
  let isOver = false
  const settle = () => selection.whenCurrent().then(() => (isOver = true))

  selection.toggle(LINES[0])
  await asked(1)
  const settled = settle()
  selection.estimateAgain()
  await asked(2)
  responses[0](priced('old'))
  responses[1](REFUSED)
  await asked(3)
  expect([isOver, selection.total]).toEqual([false, undefined])
  responses[2](priced('new'))
  await settled
  expect(selection.total?.estimatedPrice).toBe('new')

  // If it is refused each time, the settle goes on without it.
  selection.estimateAgain()
  const refused = settle()
  for (const count of [4, 5]) {
    await asked(count)
    responses[count - 1](REFUSED)
  }
  await refused
  expect(responses).toHaveLength(5)

  // Nobody waits a second time for a server that has been silent for long.
  selection.estimateAgain()
  const late = settle()
  await asked(6)
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000)
  responses[5](REFUSED)
  await late
  clock.mockRestore()
  expect(responses).toHaveLength(6)
})

test('a settle stops waiting once the lines are others, though each estimate changes them again', async () => {
  const { selection, server } = await openCart()
  let quantity = 1
  server.estimate = () => {
    quantity = 3 - quantity
    const cartList = [{ id: 'a', goodsSku: { estimatedPriceVo: { quantity } } }]
    return { code: 0, data: { cartList } }
  }
  selection.toggle(LINES[0])
  const { signature } = selection
  await selection.whenCurrent(() => selection.signature === signature)
  expect(selection.signature).not.toBe(signature)
  server.estimate = () => OK
})

test('the last quantity wins, and after a failure the server’s shows', async () => {
  const { list, selection, server, updates } = await openCart()
  selection.toggle(LINES[0])
  let respond: (() => void) | undefined
  server.update = () => new Promise((resolve) => (respond = () => resolve(OK)))
  void list.setQuantity(LINES[0], 2)
  await eventually(() => expect(respond).toBeDefined())
  for (const quantity of [3, 4]) void list.setQuantity(LINES[0], quantity)
  expect(list.lines[0].quantity).toBe(4)

  // The server saves the quantity, but its response gets lost.
  server.update = () => {
    const effectiveData = [{ shopId: '1', shoppingCartData: [line('a', 4)] }]
    server.page = () => ({ code: 0, data: { effectiveData } })
    throw new Error('offline')
  }
  respond!()
  await selection.whenCurrent()
  expect(updates()).toEqual([2, 4])
  expect([list.lines.length, list.lines[0].quantity, selection.total?.estimatedPrice]).toEqual([1, 4, 'a'])
})

test('lines that are swiped away in a row all go, each once, and then those that are ticked', async () => {
  const { editing, sent } = await openCart()
  for (const act of [editing.remove, editing.collect]) {
    const before = sent.length
    await Promise.all([['a'], ['b'], ['b'], ['b', 'c'], ['b', 'c']].map((ids) => act(...ids)))
    const changes = sent.slice(before).filter(({ body }) => body)
    expect(changes.map(({ body }) => body)).toEqual([
      expect.stringContaining('["a"]'),
      expect.stringContaining('["b"]'),
      expect.stringContaining('["b","c"]'),
    ])
  }
})

test('the marked tab is that of the list on screen, and a narrowed list is not counted', async () => {
  const { list, server } = await openCart()
  await list.load(list.tabs[1])
  expect([list.tabs.map(({ label }) => label), list.lines, globalData.shoppingCartCount]).toEqual([
    ['全部', '降价'],
    [],
    '6',
  ])

  server.page = () => REFUSED
  await list.load(list.tabs[0])
  expect(list.tab.label).toBe('降价')
})

test('a reload does not cut off a change of the tab', async () => {
  const { list, selection } = await openCart()
  void list.load(list.tabs[1])
  await list.load()
  expect(list.tab.label).toBe('降价')
  void list.load(list.tabs[0])
  await selection.repage()
  expect(list.tab.label).toBe('全部')
})

test('presale times and the kinds of card are read from the goods', () => {
  const goodsSpuInfoVo = { presaleStartTime: '2024-05-20 10:00:00' }
  expect(presaleText({ presaleType: '1', goodsSpuInfoVo })).toBe('05月20日  10:00 开始发售')
  expect(presaleText({ presaleType: '2', goodsSpuInfoVo })).toBe('')
  const cards = [line('e', 1, { productType: '2' }), line('p', 1, { productType: 1 })]
  expect(cardGroupsOf(cards).map(({ title, lines }) => [title, lines[0].id])).toEqual([
    ['实体卡', 'p'],
    ['电子卡', 'e'],
  ])
})
