import type { GoodsMarks, GoodsSku, GoodsSpu } from '@/api/records/goods'

export interface Shop {
  id: string
  name: string
  floor: string
}

export const shops = {
  beauty: { id: '301', name: '青禾美妆馆', floor: '1F' },
  sport: { id: '302', name: '北岸运动', floor: '3F' },
  women: { id: '303', name: '素织女装', floor: '2F' },
  kids: { id: '304', name: '小满母婴', floor: '4F' },
  home: { id: '305', name: '山房家居', floor: '5F' },
  food: { id: '306', name: '晨光食集', floor: 'B1' },
  tech: { id: '307', name: '声场数码', floor: '4F' },
} satisfies Record<string, Shop>

export type ShopKey = keyof typeof shops

/** What the store sells: name, how it looks, its price now and before, its variants and how often it was sold. */
type Row = [shop: ShopKey, name: string, art: string, price: number, was: number, specs: string, sold: number]

const rows: Row[] = [
  [
    'beauty',
    '丝绒哑光口红 持久不沾杯 秋冬显白正红',
    'lipstick',
    99.9,
    129,
    '正红 #520/豆沙 #316/枫叶 #208',
    12043,
  ],
  ['beauty', '玻尿酸保湿精华液 30ml', 'lotion-bottle', 129, 169, '30ml/50ml', 8650],
  ['beauty', '十二色裸感指甲油礼盒', 'nail-polish', 59, 59, '暖调/冷调', 2310],
  ['beauty', '氨基酸洁面皂 敏感肌可用', 'soap', 39.9, 49, '单块/三块装', 15720],
  ['beauty', '手持化妆镜 三档补光', 'mirror', 88, 128, '白/粉', 960],
  ['beauty', '白玫瑰淡香 浴后身体乳', 'rose', 118, 158, '200ml/400ml', 3422],
  ['women', '羊毛双面呢大衣 手工缝制', 'coat', 1299, 1899, '驼色 S/驼色 M/黑色 M', 842],
  ['women', '头层牛皮托特包 大容量通勤', 'handbag', 799, 999, '焦糖/黑', 1530],
  ['women', '法式收腰连衣裙', 'dress', 459, 599, 'S/M/L', 2205],
  ['women', '山羊绒围巾 柔软亲肤', 'scarf', 299, 399, '燕麦/酒红/雾蓝', 4108],
  ['women', '小羊皮手套 内里加绒', 'gloves', 168, 218, 'S/M', 1377],
  ['women', '复古直筒牛仔裤', 'jeans', 269, 329, '26/27/28/29', 3991],
  ['women', '尖头细跟鞋 六厘米', 'high-heeled-shoe', 520, 689, '36/37/38', 655],
  ['sport', '轻量缓震跑鞋 男女同款', 'running-shoe', 459, 559, '白灰 41/白灰 42/黑 42', 6870],
  ['sport', '防泼水徒步靴', 'hiking-boot', 699, 899, '40/41/42/43', 1104],
  ['sport', '室内外通用篮球 7 号', 'basketball', 139, 169, '7 号/5 号', 5266],
  ['sport', '碳素羽毛球拍 单支', 'badminton', 329, 399, '4U/5U', 1820],
  ['sport', '20 升双肩包 可放电脑', 'backpack', 239, 299, '墨绿/黑', 3340],
  ['sport', '速干短袖 透气网眼', 'running-shirt', 99, 129, 'M/L/XL', 7415],
  ['kids', '有机棉泰迪熊 可机洗', 'teddy-bear', 129, 159, '35cm/50cm', 4780],
  ['kids', '宽口径玻璃奶瓶 防胀气', 'baby-bottle', 89, 109, '160ml/240ml', 6031],
  ['kids', '一百片木质拼图', 'puzzle-piece', 49, 69, '海洋/森林', 2874],
  ['kids', '彩虹软骨风筝', 'kite', 35, 45, '1.2 米/1.6 米', 1490],
  ['home', '大豆蜡香薰蜡烛 雪松', 'candle', 79, 99, '雪松/白茶', 3666],
  ['home', '北欧布艺双人沙发', 'couch-and-lamp', 2680, 3280, '米白/灰蓝', 214],
  ['home', '龟背竹盆栽 带陶盆', 'potted-plant', 68, 88, '中号/大号', 2950],
  ['home', '紫砂茶壶 一壶四杯', 'teapot', 358, 458, '朱泥/段泥', 780],
  ['home', '手工编织收纳篮', 'basket', 59, 79, '小号/大号', 4120],
  ['food', '明前龙井 礼盒装 250g', 'teacup-without-handle', 268, 328, '250g/500g', 5210],
  ['food', '精品手冲咖啡 挂耳二十包', 'hot-beverage', 79.9, 99, '中烘/深烘', 9340],
  ['food', '百花蜂蜜 玻璃瓶 500g', 'honey-pot', 58, 68, '500g/1kg', 7788],
  ['food', '赣南脐橙 新鲜现摘 5 斤', 'tangerine', 39.9, 49.9, '5 斤/10 斤', 18900],
  ['food', '黑巧克力 72% 可可', 'chocolate-bar', 45, 55, '80g/三条装', 4433],
  ['food', '黄油曲奇 铁盒 400g', 'cookie', 69, 89, '原味/双拼', 6120],
  ['food', '干红葡萄酒 单支木盒', 'wine-glass', 198, 258, '单支/两支', 1235],
  ['tech', '头戴式降噪耳机 40 小时续航', 'headphone', 459, 599, '月白/曜黑', 3877],
  ['tech', '微单相机 轻巧随身', 'camera', 3999, 4599, '机身/套机', 318],
  ['tech', '运动手表 血氧心率', 'watch', 899, 1099, '42mm/46mm', 2064],
  ['tech', '轻薄笔记本 14 英寸', 'laptop', 5299, 5999, '16+512/32+1T', 406],
]

export interface DemoGoods extends GoodsSpu {
  id: string
  shop: ShopKey
  /** Name of the drawing. */
  art: string
  priceDown: string
  skus: GoodsSku[]
}

const FIRST_ID = 5001
const money = (amount: number) => amount.toFixed(2)

/** What some goods are marked with in lists, by their place in the table above. */
const marks: Record<number, GoodsMarks> = {
  0: {
    activityName: ['新年礼遇'],
    couponInfoName: ['满599减120', '领券立减10'],
    spuParametersList: [
      { paremeterValue: '哑光', optionValue: '妆效' },
      { paremeterValue: '8 小时', optionValue: '持妆' },
      { paremeterValue: '3.5g', optionValue: '净含量' },
    ],
  },
  1: { couponInfoName: ['满599减120'], angleMarkUrl: ['/pictures/marks/new.png'] },
  13: {
    activityName: ['开年动起来'],
    spuParametersList: [
      { paremeterValue: '260g', optionValue: '单只' },
      { paremeterValue: '8mm', optionValue: '落差' },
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

/** Yuan that a coupon takes off every fourth goods item. */
const COUPON = 10
const GOLD = '102'

export const goods: DemoGoods[] = rows.map(([shop, name, art, price, was, specs, sold], index) => {
  const id = String(FIRST_ID + index)
  const { id: shopId, name: shopName, floor } = shops[shop]
  const coupon = index % 4 === 0 && was - price > COUPON ? COUPON : 0
  return {
    id,
    shop,
    art,
    name,
    shopId,
    shopName,
    floor,
    picUrls: [1, 2, 3].map((view) => `/pictures/goods/${id}-${view}.png`),
    sellPoint: sellPoints[index],
    priceDown: money(price),
    priceUp: money(was),
    estimatedPriceVo: {
      price: money(price + coupon),
      originalPrice: money(was),
      estimatedPrice: money(price),
      promotionsDiscountPrice: money(was - price - coupon),
      discountPrice: '0.0',
      coupon: coupon ? money(coupon) : '0.0',
      totalDiscountPrice: money(was - price),
    },
    saleNum: sold,
    inventoryState: index === 17 ? 1 : 0,
    memberLevelLimit: index === 5 ? GOLD : '',
    freightTemplat: { type: price >= 99 ? '2' : '1' },
    goodsMarkInfoVo: marks[index],
    skus: specs.split('/').map((spec, place) => ({
      id: `${id}0${place + 1}`,
      spuId: id,
      specInfo: spec,
      salesPrice: money(price),
      stock: 20 + place,
      specs: [{ specId: '1', specValueId: `${place + 1}`, specValueName: spec }],
    })),
  }
})

export const findGoods = (id: string) => goods.find((each) => each.id === id)

export const bestSellers = goods.toSorted((a, b) => Number(b.saleNum) - Number(a.saleNum))
