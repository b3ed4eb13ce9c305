import type { GoodsMarks } from '@/api/records/goods'
import { shops, type ShopKey } from './shops'
import type { Category } from './state/catalogue'
import { breakdown, makeGoods, type GoodsDraft } from './state/goods'

/*
 * The standing goods as they are when a store opens, for designed pages and pictures. Endpoints read the store's own
 * copies in `state.catalogue`, whose stock moves.
 */

/** What the store sells: name, how it looks, its price now and before, its spec rows and how often it was sold. */
type Row = [shop: ShopKey, name: string, art: string, price: number, was: number, specs: string, sold: number]

const rows: Row[] = [
  [
    'beauty',
    '丝绒哑光口红 持久不沾杯 秋冬显白正红',
    'lipstick',
    99.9,
    129,
    '色号:正红 #520/豆沙 #316/枫叶 #208',
    12043,
  ],
  ['beauty', '玻尿酸保湿精华液 30ml', 'lotion-bottle', 129, 169, '容量:30ml/50ml@60', 8650],
  ['beauty', '十二色裸感指甲油礼盒', 'nail-polish', 59, 59, '色系:暖调/冷调', 2310],
  ['beauty', '氨基酸洁面皂 敏感肌可用', 'soap', 39.9, 49, '规格:单块/三块装@60', 15720],
  ['beauty', '手持化妆镜 三档补光', 'mirror', 88, 128, '颜色:白/粉', 960],
  ['beauty', '白玫瑰淡香 浴后身体乳', 'rose', 118, 158, '容量:200ml/400ml@80', 3422],
  ['women', '羊毛双面呢大衣 手工缝制', 'coat', 1299, 1899, '颜色:驼色/黑色;尺码:S/M/L', 842],
  ['women', '头层牛皮托特包 大容量通勤', 'handbag', 799, 999, '颜色:焦糖/黑', 1530],
  ['women', '法式收腰连衣裙', 'dress', 459, 599, '尺码:S/M/L', 2205],
  ['women', '山羊绒围巾 柔软亲肤', 'scarf', 299, 399, '颜色:燕麦/酒红/雾蓝', 4108],
  ['women', '小羊皮手套 内里加绒', 'gloves', 168, 218, '尺码:S/M', 1377],
  ['women', '复古直筒牛仔裤', 'jeans', 269, 329, '尺码:26/27/28/29', 3991],
  ['women', '尖头细跟鞋 六厘米', 'high-heeled-shoe', 520, 689, '尺码:36/37/38', 655],
  ['sport', '轻量缓震跑鞋 男女同款', 'running-shoe', 459, 559, '颜色:白灰/黑;尺码:40/41/42/43', 6870],
  ['sport', '防泼水徒步靴', 'hiking-boot', 699, 899, '尺码:40/41/42/43', 1104],
  ['sport', '室内外通用篮球 7 号', 'basketball', 139, 169, '', 5266],
  ['sport', '碳素羽毛球拍 单支', 'badminton', 329, 399, '重量:4U/5U', 1820],
  ['sport', '20 升双肩包 可放电脑', 'backpack', 239, 299, '颜色:墨绿/黑', 3340],
  ['sport', '速干短袖 透气网眼', 'running-shirt', 99, 129, '尺码:M/L/XL', 7415],
  ['kids', '有机棉泰迪熊 可机洗', 'teddy-bear', 129, 159, '尺寸:35cm/50cm@50', 4780],
  ['kids', '宽口径玻璃奶瓶 防胀气', 'baby-bottle', 89, 109, '容量:160ml/240ml@20', 6031],
  ['kids', '一百片木质拼图', 'puzzle-piece', 49, 69, '图案:海洋/森林', 2874],
  ['kids', '彩虹软骨风筝', 'kite', 35, 45, '尺寸:1.2 米/1.6 米@10', 1490],
  ['home', '大豆蜡香薰蜡烛 雪松', 'candle', 79, 99, '香型:雪松/白茶', 3666],
  ['home', '北欧布艺双人沙发', 'couch-and-lamp', 2680, 3280, '颜色:米白/灰蓝', 214],
  ['home', '龟背竹盆栽 带陶盆', 'potted-plant', 68, 88, '尺寸:中号/大号@30', 2950],
  ['home', '紫砂茶壶 一壶四杯', 'teapot', 358, 458, '泥料:朱泥/段泥', 780],
  ['home', '手工编织收纳篮', 'basket', 59, 79, '尺寸:小号/大号@20', 4120],
  ['food', '明前龙井 礼盒装 250g', 'teacup-without-handle', 268, 328, '净含量:250g/500g@230', 5210],
  ['food', '精品手冲咖啡 挂耳二十包', 'hot-beverage', 79.9, 99, '烘焙:中烘/深烘', 9340],
  ['food', '百花蜂蜜 玻璃瓶 500g', 'honey-pot', 58, 68, '', 7788],
  ['food', '赣南脐橙 新鲜现摘 5 斤', 'tangerine', 39.9, 49.9, '重量:5 斤/10 斤@30', 18900],
  ['food', '黑巧克力 72% 可可', 'chocolate-bar', 45, 55, '', 4433],
  ['food', '黄油曲奇 铁盒 400g', 'cookie', 69, 89, '口味:原味/双拼', 6120],
  ['food', '干红葡萄酒 单支木盒', 'wine-glass', 198, 258, '规格:单支/两支@180', 1235],
  ['tech', '头戴式降噪耳机 40 小时续航', 'headphone', 459, 599, '颜色:月白/曜黑', 3877],
  ['tech', '微单相机 轻巧随身', 'camera', 3999, 4599, '套装:机身/套机@800', 318],
  ['tech', '运动手表 血氧心率', 'watch', 899, 1099, '表径:42mm/46mm@100', 2064],
  ['tech', '轻薄笔记本 14 英寸', 'laptop', 5299, 5999, '颜色:银/深灰;内存:16G/32G@800;硬盘:512G/1T@500', 406],
]

const FIRST_ID = 5001

/** What some goods are marked with in lists, by their place in the table above. */
const marks: Record<number, GoodsMarks> = {
  0: {
    activityName: ['新年礼遇'],
    couponInfoName: ['满599减120', '领券立减10'],
    spuParametersList: [
      { paremeterValue: '妆效', optionValue: '哑光' },
      { paremeterValue: '持妆', optionValue: '8 小时' },
      { paremeterValue: '净含量', optionValue: '3.5g' },
    ],
  },
  1: { couponInfoName: ['满599减120'], angleMarkUrl: ['/pictures/marks/new.png'] },
  13: {
    activityName: ['开年动起来'],
    spuParametersList: [
      { paremeterValue: '单只', optionValue: '260g' },
      { paremeterValue: '落差', optionValue: '8mm' },
    ],
  },
  28: { couponInfoName: ['同城当天达'] },
  35: { angleMarkUrl: ['/pictures/marks/new.png'], couponInfoName: ['以旧换新'] },
}

const sellPoints: Record<number, string> = {
  3: '三十秒起泡，洗后不紧绷',
  13: '专柜老师的通勤跑鞋',
  29: '周一早上的第一杯',
}

const GOLD = '102'

/** What is special about some goods, by their id. */
const specials: Record<string, Partial<GoodsDraft>> = {
  5001: { skus: { '枫叶 #208': { stock: 3 } } },
  5007: { skus: { '黑色;S': null, '驼色;L': { stock: 0 } } },
  5014: { skus: { '黑;40': { stock: 0 }, '白灰;43': { enable: '0' } } },
  5018: { stock: 0 },
  5033: { skus: { '': { minBuyNum: 3 } } },
  5039: { skus: { '银;32G;512G': null, '深灰;16G;1T': { stock: 0 } } },
}

/** Each shop sells in one category of each of the three levels. */
const categoryPaths: Record<ShopKey, string> = {
  beauty: '美妆个护/美妆/彩妆护肤',
  sport: '运动户外/运动/鞋服装备',
  women: '女装箱包/女装/当季穿搭',
  kids: '母婴玩具/母婴/玩具用品',
  home: '家居生活/家居/家饰日用',
  food: '食品酒水/食品/茶点果饮',
  tech: '数码电器/数码/影音智能',
}

/** The category fields of a shop's goods. */
export function categoryOf(shop: ShopKey) {
  const [categoryFirst, categorySecond, categoryThird] = ['1', '11', '111'].map(
    (level) => shops[shop].id + level,
  )
  return {
    categoryId: categoryThird,
    categoryFirst,
    categorySecond,
    categoryThird,
    categoryName: categoryPaths[shop],
  }
}

export const categories = (Object.keys(shops) as ShopKey[]).flatMap((shop) => {
  const { categoryFirst, categorySecond, categoryThird, categoryName } = categoryOf(shop)
  const ids = [categoryFirst, categorySecond, categoryThird]
  const picUrl = `/pictures/fronts/${shop}.png`
  return categoryName
    .split('/')
    .map((name, level): Category => ({ id: ids[level], parentId: ids[level - 1] ?? '0', name, picUrl }))
})

/** Yuan that a coupon takes off every fifth goods item. */
export const COUPON = 10
export const WITH_COUPON = rows.flatMap((_row, index) => (index % 5 ? [] : String(FIRST_ID + index)))

export const goods = rows.map(([shop, name, art, price, was, specs, saleNum], index) => {
  const id = String(FIRST_ID + index)
  const fields = {
    ...categoryOf(shop),
    picUrls: [1, 2, 3].map((view) => `/pictures/goods/${id}-${view}.png`),
    saleNum,
    sellPoint: sellPoints[index],
    memberLevelLimit: index === 5 ? GOLD : '',
    goodsMarkInfoVo: marks[index],
  }
  const item = makeGoods({ id, shop, name, art, price, was, specs, fields, ...specials[id] })
  item.estimatedPriceVo = breakdown(item.skus[0], 1, WITH_COUPON.includes(id) ? COUPON : 0)
  return item
})

export const findGoods = (id: string) => goods.find((each) => each.id === id)

export const bestSellers = goods.toSorted((a, b) => b.saleNum - a.saleNum)
