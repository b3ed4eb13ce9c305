import { readFileSync } from 'node:fs'
import { floorOf, pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { categoryOf } from '../../goods'
import type { Area } from '../../routes'
import { shops, type ShopKey } from '../../shops'
import type { State } from '../../state'
import { inDays } from '../../state/basics'
import type { DemoGoods, GoodsDraft } from '../../state/goods'

/** Enough gift boxes to fill more than two pages of a search. Each shop has a category for them. */
const GIFT_BOXES: [shop: ShopKey, name: string, art: string, price: number][] = [
  ['beauty', '四季花园淡香水礼盒 4 支', 'bouquet', 368],
  ['beauty', '郁金香护手霜礼盒 三支装', 'tulip', 89],
  ['beauty', '云朵泡泡浴球礼盒', 'bubbles', 76],
  ['beauty', '迷你口红礼盒 五色', 'lipstick', 219],
  ['beauty', '水乳旅行装礼盒', 'lotion-bottle', 158],
  ['women', '羊毛中筒袜礼盒 四双', 'socks', 128],
  ['women', '宽檐羊毛帽 礼盒装', 'womans-hat', 259],
  ['women', '小牛皮零钱包礼盒', 'purse', 198],
  ['women', '925 银素圈戒指礼盒', 'ring', 329],
  ['sport', '乒乓球拍双拍礼盒', 'ping-pong', 169],
  ['sport', '训练网球礼盒 六只装', 'tennis', 79],
  ['sport', '速干运动帽 礼盒装', 'billed-cap', 109],
  ['kids', '可水洗蜡笔礼盒 48 色', 'crayon', 66],
  ['kids', '木质轨道小火车礼盒', 'locomotive', 239],
  ['kids', '合金悠悠球礼盒', 'yo-yo', 58],
  ['home', '手作陶瓶礼盒', 'amphora', 188],
  ['home', '骨瓷餐具礼盒 二人食', 'fork-and-knife-with-plate', 298],
  ['home', '长绒棉四件套礼盒', 'bed', 599],
  ['food', '中式糕点礼盒 八枚', 'moon-cake', 138],
  ['food', '每日坚果礼盒 30 袋', 'chestnut', 118],
  ['food', '丹东草莓礼盒 2 斤', 'strawberry', 99],
  ['food', '手工牛轧糖礼盒', 'candy', 49.9],
  ['tech', '无线手柄 双人礼盒', 'video-game', 399],
  ['tech', '机械键盘 键帽礼盒', 'keyboard', 459],
]

function seedGiftBoxes({ catalogue }: State) {
  const giftCategory = (shop: ShopKey) => {
    const { categorySecond, categoryName, ...levels } = categoryOf(shop)
    const id = `${categorySecond}2`
    return {
      ...levels,
      categorySecond,
      categoryId: id,
      categoryThird: id,
      categoryName: categoryName.replace(/[^/]+$/, '精选礼盒'),
    }
  }
  for (const shop of Object.keys(shops) as ShopKey[]) {
    const { categoryId, categorySecond } = giftCategory(shop)
    catalogue.categories.push({
      id: categoryId,
      parentId: categorySecond,
      name: '精选礼盒',
      picUrl: pictured(`fronts/${shop}`),
    })
  }
  GIFT_BOXES.forEach(([shop, name, art, price], index) => {
    const fields = { ...giftCategory(shop), saleNum: 20 + ((index * 37) % 180) }
    const was = index % 2 ? price : Math.round(price * 1.2)
    catalogue.add({
      id: String(5121 + index),
      shop,
      name,
      art,
      price,
      was,
      stock: index === 3 ? 0 : 80,
      fields,
    })
  })
}

/** One goods item for each state of the goods page. The README lists them. */
// prettier-ignore
const SPECIALS: GoodsDraft[] = [
  { id: '5101', shop: 'beauty', name: '水光镜面唇釉 轻薄不黏', art: 'kiss-mark', price: 109, was: 139, specs: '色号:蜜桃 #12/莓果 #27' },
  { id: '5102', shop: 'women', name: '精梳棉圆领T恤 宽松落肩', art: 't-shirt', price: 129, was: 159, specs: '颜色:松绿/月白/雾蓝;尺码:S/M/L@10',
    skus: { '雾蓝;S': null, '松绿;L': { stock: 0 }, '月白;M': { stock: 2 } } },
  { id: '5103', shop: 'women', name: '精梳棉短袜 均码', art: 'socks', price: 19, skus: { '': { minBuyNum: 3 } } },
  { id: '5104', shop: 'tech', name: '无线领夹麦克风 一拖二', art: 'microphone', price: 399 },
  { id: '5105', shop: 'sport', name: '训练足球 5 号（已下架）', art: 'soccer-ball', price: 119, fields: { shelf: '0' } },
  { id: '5106', shop: 'women', name: '新春限定 蓝宝石吊坠', art: 'gem-stone', price: 1299, was: 1599,
    fields: { presaleType: '1', presaleState: '预售', isPresale: 1, goodsSpuInfoVo: { presaleStartTime: `${inDays(6).slice(0, 10)} 10:00:00` } } },
  { id: '5107', shop: 'food', name: '草莓奶油蛋糕 单人份', art: 'shortcake', price: 9.9, was: 36,
    fields: { distributionMode: '1', newCustomerGoods: { newPersonPrice: 9.9, buyLimit: 1 } } },
  { id: '5108', shop: 'kids', name: '独角兽安抚玩偶', art: 'unicorn', price: 19.9, was: 79, stock: 0,
    fields: { newCustomerGoods: { newPersonPrice: 19.9, buyLimit: 1 } } },
  { id: '5109', shop: 'women', name: '偏光太阳镜 轻量板材', art: 'sunglasses', price: 268, specs: '镜片:茶色/灰色@40',
    skus: { 茶色: { rebateAmount: 21.44 }, 灰色: { rebateAmount: 24.64 } }, fields: { isDistributionUser: '1', rebateAmount: 24.64 } },
]

/** Goods 5001 has everything that the page can show. */
const SHOWCASE: Partial<DemoGoods> = {
  videoAddress: '/pictures/videos/lipstick.webm',
  groupMarkUrl: [pictured('marks/counter')],
  brandAuthImg: pictured('marks/authorisation'),
  promotionsInfoSwitch: '1',
  promotionsInfos: [{ discount: 8.5 }],
  pointsDeductSwitch: '1',
  freeFreightSwitch: '1',
  freeFreightMessage: '本店满 99 元包邮',
  shopActAdverts: [
    { imgUrl: pictured('banners/new-year-whole'), linkUrl: SEASON },
    { imgUrl: pictured('banners/beauty-whole'), linkUrl: floorOf('beauty') },
  ],
}

const story: Area = (state) => {
  const { catalogue, coupons, uploads } = state
  seedGiftBoxes(state)
  for (const draft of SPECIALS) {
    catalogue.add({ ...draft, fields: { ...categoryOf(draft.shop), saleNum: 168, ...draft.fields } })
  }

  Object.assign(catalogue.get('5001'), SHOWCASE)
  uploads.set('videos/lipstick.webm', {
    type: 'video/webm',
    data: readFileSync('demo/merchandise/lipstick.webm'),
  })

  for (const ids of [
    ['5001', '5101'],
    ['5102', '5103'],
  ]) {
    const siblings = ids.map(catalogue.get)
    const similarSpuList = siblings.map(({ id, name, picUrls, priceDown }) => ({
      spuId: id,
      name,
      picUrl: picUrls[0],
      price: priceDown,
    }))
    for (const goods of siblings) goods.similarSpuList = similarSpuList
  }

  // Hidden offers count in an estimate only once they are held. The goods page offers these two all the same.
  coupons.addOffer({
    id: '711',
    name: '满300减30',
    reduceAmount: 30,
    premiseAmount: 300,
    spuIds: ['5104'],
    isShow: '0',
  })
  coupons.addOffer({
    id: '712',
    name: '麦克风 8.5 折',
    discount: 8.5,
    premiseAmount: 199,
    spuIds: ['5104'],
    isShow: '0',
  })
  coupons.addOffer({
    id: '713',
    name: 'T恤满100减25',
    reduceAmount: 25,
    premiseAmount: 100,
    spuIds: ['5102'],
  })
}

export default story
