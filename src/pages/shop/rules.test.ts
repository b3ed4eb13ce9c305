// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { idOf } from '@/utils/scene'
import { nextSort, PLAIN_SORT, sortItems, sortQuery, type SortKey } from './goods-sort'
import { browseTasksOf } from './shop-detail/browse-tasks'
import { brandNames } from './shop-detail/member'
import { shareCardOf, shareParamsOf } from './shop-detail/sharing'
import { barItems } from './shop-detail/tabs'
import { filterOf } from './shop-goods-classify/filter'

test.each([
  ['id=123&sf=9', '123'],
  ['sf=9&id=123', '123'],
  ['123&9', '123'],
  ['9&Kid42', '9'],
  ['sf=9', '7'],
  ['id=&sf=9', '7'],
  ['', '7'],
])('the scene %j names the shop %s', (scene, id) => expect(idOf({ scene, id: '7' })).toBe(id))

test.each<[SortKey[], object, string[]]>([
  [['price'], { ascs: 'price_down' }, ['价格']],
  [['price', 'price'], { descs: 'price_down' }, ['价格']],
  [['price', 'price', 'price'], {}, []],
  [['sales'], { descs: 'sale_num' }, ['销量']],
  [['sales', 'sales'], { ascs: 'sale_num' }, ['销量']],
  [['createTime', 'createTime'], {}, []],
  [['price', 'inventoryState'], { descs: 'create_time', inventoryState: '0' }, ['仅看有货']],
  [['inventoryState', 'createTime'], { descs: 'create_time' }, ['新品']],
  [['inventoryState', 'inventoryState'], {}, []],
  [['sales', 'multiple', 'multiple'], {}, ['综合']],
])('taps on %j', (taps, query, highlighted) => {
  const sort = taps.reduce(nextSort, PLAIN_SORT)
  expect(sortQuery(sort)).toEqual({ ascs: '', descs: '', ...query })
  expect(sortItems(sort).flatMap(({ active, label }) => (active ? label : []))).toEqual(highlighted)
})

test("a category page takes the mall's category only with categoryType 2", () => {
  const query = {
    shopId: '1',
    name: encodeURIComponent('茶具'),
    title: 'x',
    categorySecond: '2',
    shopBrandId: '3',
  }
  expect(filterOf({ ...query, categoryType: '1' })).toEqual({ shopId: '1', name: '茶具' })
  expect(filterOf({ name: '棉&麻5%41' })).toEqual({ name: '棉&麻5%41' })
  expect(filterOf({ ...query, categoryType: '2' })).toMatchObject({ categorySecond: '2', shopBrandId: '3' })
})

test.each([
  ['0', [0]],
  ['65', [65]],
  ['', []],
  [' ', []],
  ['undefined', []],
  ['-1', []],
])('a browse time of %j', (browseTime, seconds) => {
  expect(browseTasksOf({ taskId: '1', browseTime, swellTaskId: '2' }).map((task) => task.seconds)).toEqual(
    seconds,
  )
})

test('the design dresses the home tab, and the boutique keeps the usual tracking', () => {
  const items = (selectedIconPath: string) =>
    barItems({ shopName: '东门兰山居店', settings: { tabbarItems: [{ text: '山居', selectedIconPath }] } })
  expect(items('').map(({ label }) => label)).toEqual(['山居', '商品', '品牌故事', '分类'])
  expect(items('')[2].track.name).toBe('切换品牌秀秀tab')
  expect(items('https://a/b.png')[0].selectedIcon).toBe('https://a/b.png')
  expect(items('/static/b.png')[0].selectedIcon).toMatch(/thememobile\/1-002.png$/)
})

test("a shared link carries only a real sharer's code, and the design's card only when it is switched on", () => {
  const shop = { id: '3', name: '店' }
  const design = { shareTitle: '题', shareImageUrl: 'a.png' }
  expect(shareCardOf(shop, design, {})).toEqual({
    title: '店',
    imageUrl: '',
    path: '/pages/shop/shop-detail/index?id=3',
  })
  expect(shareCardOf(shop, { ...design, shareShow: '1' }, { userCode: 'Q1' })).toEqual({
    title: '题',
    imageUrl: 'a.png-jpg_w360_q90',
    path: '/pages/shop/shop-detail/index?id=3&sharer_user_code=Q1',
  })
})

test('the poster names the sharer only beside an avatar', () => {
  const poster = (headimgUrl?: string) =>
    JSON.stringify(shareParamsOf({ id: 3, name: '店' }, { nickName: '小禾', headimgUrl }))
  expect(poster()).not.toContain('小禾')
  expect(poster('me.png')).toMatch(/me\.png.*小禾/)
})

test.each([
  [{ name: 'Mori', nameEn: 'MORI' }, ['Mori']],
  [{ name: '森', nameEn: 'MORI' }, ['森', 'MORI']],
  [{ nameEn: 'MORI' }, ['MORI']],
  [null, []],
])('the card of the brand %j', (brand, names) => expect(brandNames(brand)).toEqual(names))
