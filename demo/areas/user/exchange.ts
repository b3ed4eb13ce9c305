import { categoryOf } from '../../goods'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import type { ShopKey } from '../../shops'
import { isForPoints, isOnSale, SpuType } from '../../state/goods'

type Offer = [shop: ShopKey, name: string, art: string, points: number, level?: string]

const GIFTS: Offer[] = [
  ['home', '山房 香氛蜡烛', 'candle', 800],
  ['home', '山房 手作茶壶', 'teapot', 2000, '102'],
  ['home', '桌面小绿植', 'potted-plant', 300],
  ['food', '晨光 黄油曲奇礼盒', 'cookie', 500],
  ['food', '高山百花蜜 250g', 'honey-pot', 800, '102'],
  ['kids', '小满 安抚小熊', 'teddy-bear', 2000],
  ['kids', '春日手绘风筝', 'kite', 500],
  ['sport', '北岸 羽毛球拍', 'badminton', 2000, '103'],
  ['women', '素织 羊毛围巾', 'scarf', 5000, '103'],
  ['beauty', '润泽护手霜', 'lotion-bottle', 300],
  ['tech', '声场 头戴式耳机', 'headphone', 5000, '108'],
]

const VOUCHERS: Offer[] = [
  ['food', '现磨咖啡兑换券', 'hot-beverage', 300],
  ['food', '手作冰淇淋兑换券', 'soft-ice-cream', 300],
  ['food', '黄油可颂兑换券', 'croissant', 200],
  ['food', '草莓蛋糕兑换券', 'shortcake', 500],
  ['food', '珍珠奶茶兑换券', 'bubble-tea', 200],
  ['beauty', '美甲护理体验券', 'nail-polish', 800, '102'],
  ['beauty', '鲜花一束兑换券', 'bouquet', 800],
  ['kids', '旋转木马畅玩券', 'carousel-horse', 200],
  ['sport', '保龄球一局体验券', 'bowling', 500],
  ['tech', '影城爆米花兑换券', 'popcorn', 300],
  ['tech', '2D 电影通兑券', 'clapper-board', 800],
]

/** The kinds of counters, by category code. */
const COUNTERS = {
  '01': ['女装', '家居', '母婴', '数码', '鞋包'],
  '02': ['美妆', '香水'],
  '03': ['生鲜', '烘焙'],
  '04': ['咖啡', '简餐'],
}
const EXCHANGE = '05'

const levelsOf = (prices: unknown[]) => [...new Set(prices.map(Number))].filter(Boolean).sort((a, b) => a - b)

/** What points buy: goods, mall coupons and store coupons. */
const area: Area = ({ catalogue, prices, storeCoupons }) => {
  ;[...GIFTS, ...VOUCHERS].forEach(([shop, name, art, points, memberLevelLimit = ''], index) =>
    catalogue.add({
      id: String(5401 + index),
      shop,
      name,
      art,
      price: 0,
      was: points / 20,
      points,
      fields: {
        ...categoryOf(shop),
        spuType: index < GIFTS.length ? SpuType.Points : SpuType.Exchange,
        memberLevelLimit,
        priceOriginalPoints: points * 1.5,
        provisionedPrice: points / 20,
      },
    }),
  )

  storeCoupons.addEvent({
    eventId: '7400',
    positions: [EXCHANGE],
    category: '12',
    gives: [{ couponName: '会员免费停车券', amount: 10 }],
  })
  const counters = Object.entries(COUNTERS).flatMap(([category, names]) =>
    names.map((name) => ({ category, name })),
  )
  counters.forEach(({ category, name }, index) => {
    const amount = [10, 20, 50][index % 3]
    storeCoupons.addEvent({
      eventId: String(7401 + index),
      positions: [EXCHANGE],
      eventTypeCode: '4',
      points: amount * 20,
      category,
      gives: [{ couponName: `${name} ${amount} 元代金券`, amount, condAmount: amount * 10 }],
    })
  })

  const onOffer = (spuType?: string) =>
    catalogue.goods
      .filter((goods) => isOnSale(goods) && isForPoints(goods))
      .filter((goods) => !spuType || String(goods.spuType) === spuType)
      .map((goods) => ({ priceOriginalPoints: goods.goodsPoints, ...goods }))

  return {
    'GET /mallapi/goodsspu/pointsGrading': ({ query }) =>
      levelsOf(onOffer(query.spuType).map(({ goodsPoints }) => goodsPoints)),

    'GET /mallapi/goodsspu/pointsShoppingMallPage': ({ user, query }) =>
      pageOf(
        onOffer(query.spuType)
          .filter(({ goodsPoints }) => !query.points || Number(query.points) === goodsPoints)
          .filter(
            ({ memberLevelLimit }) => !query.memberLevelLimit || query.memberLevelLimit === memberLevelLimit,
          )
          .map((goods) => prices.priced(goods, user))
          .reverse(),
        query,
      ),

    'POST /vrm-activity-api/rest?method=vrm.activity.api.info.getpointlevel': () =>
      levelsOf(
        storeCoupons.events
          .filter(({ positions }) => positions.includes(EXCHANGE))
          .map(({ points }) => points),
      ),
  }
}

export default area
