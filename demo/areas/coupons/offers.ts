import type { State } from '../../state'
import { dayStart } from '../../state/store-coupons'
import { beautyCounter, cash, discount, gift, gym, parking } from './kinds'

const pictures = (...arts: string[]) => arts.map((art) => `/pictures/coupon/arts/${art}.png`).join(',')

export const CATEGORIES = [
  ['01', '百货'],
  ['02', '美妆'],
  ['03', '超市'],
  ['04', '餐饮'],
  ['12', '停车'],
  ['31', '运动健身'],
]

/** The activities of the coupon centre, of the beauty counter and of the points exchange. */
export function seedEvents({ addEvent }: State['storeCoupons']) {
  const buy = (price: number) => ({ eventTypeCode: '1', cash: price, enableGiftCard: 'Y', limit: 0 })
  const grab = { eventTypeCode: '2', eventExpTime: '23:59:59' }
  const exchange = (points: number, price = 0) => ({
    eventTypeCode: price ? '5' : '4',
    points,
    cash: price,
    limit: 5,
    positions: ['01', '05'],
  })
  const [market, dining] = [{ marketCategory: '03' }, { marketCategory: '04' }]

  addEvent({
    eventId: '7801',
    ...buy(19.9),
    limit: 10,
    gives: [cash('晨光食集 30 元代金券', 30, 0, market)],
    couponPicUrl: pictures('tangerine', 'bread', 'glass-of-milk'),
  })
  addEvent({
    eventId: '7802',
    ...grab,
    gives: [cash('每日限量 咖啡券', 15, 30, dining)],
    couponPicUrl: pictures('hot-beverage'),
    restNumDay: 72,
  })
  addEvent({ eventId: '7803', gives: [cash('全馆通用 满减券', 40, 299)] })
  addEvent({
    eventId: '7804',
    ...exchange(200),
    gives: [parking('2 小时停车券', 2)],
    faceValue: 10,
    couponPicUrl: pictures('automobile'),
  })
  addEvent({
    eventId: '7805',
    ...exchange(500, 9.9),
    gives: [discount('美妆馆 折扣券', 0.88, beautyCounter)],
    couponPicUrl: pictures('lipstick', 'lotion-bottle', 'nail-polish'),
  })
  addEvent({
    eventId: '7806',
    gives: [gift('美妆馆 到店礼', '香氛小样', beautyCounter)],
    condAmount: -1,
    couponPicUrl: pictures('wrapped-gift'),
  })
  addEvent({ eventId: '7807', gives: [gym('悦动健身 团课体验', 79)], couponPicUrl: pictures('running-shoe') })
  addEvent({ eventId: '7808', ...grab, gives: [cash('火锅 半价券', 100, 200, dining)], grabbedNum: 500 })
  addEvent({ eventId: '7809', ...grab, gives: [cash('元宵 预热券', 50, 299)], eventEffDatetime: dayStart(5) })
  addEvent({
    eventId: '7810',
    ...buy(39),
    eventTypeName: '周末吃喝玩乐券包',
    useType: '08',
    faceValue: 65,
    condAmount: -1,
    weekDesc: '周五、周六、周日',
    gives: [
      cash('周末券包 简餐券', 30, 0, dining),
      cash('周末券包 影城券', 35),
      discount('周末券包 甜品券', 0.9, dining),
    ],
    couponPicUrl: pictures('hamburger', 'popcorn', 'shortcake'),
  })
  addEvent({ eventId: '7811', ...buy(88), gives: [cash('百货 100 元代金券', 100)] })
  addEvent({ eventId: '7812', ...exchange(1000), gives: [cash('超市 20 元代金券', 20, 0, market)] })
  addEvent({
    eventId: '7813',
    gives: [cash('青禾美妆馆 专柜券', 60, 499, beautyCounter)],
    positions: ['01', '04'],
  })
}
