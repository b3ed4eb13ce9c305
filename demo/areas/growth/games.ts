import type { WaterInfo, WaterTemplate } from '@/api/records/water-tree'
import { microPage, pictured } from '../../design/entries'
import { SKIN_PICTURES, type SkinName } from '../../pictures/growth/skins'
import { inDays } from '../../state/basics'
import type { Prize } from '../../state/growth'
import { atCounter } from '../../state/prizes'

interface Stage {
  name: string
  /** The spending that leads to it. */
  from: number
  gifts?: Prize[]
  /** The lottery in which its chance is drawn. */
  lottery?: string
}

export interface Game {
  id: string
  skin: SkinName
  info: WaterInfo
  template: WaterTemplate
  stages: Stage[]
  /** The spending at full level. */
  total: number
  prizes: Prize[]
  /** The group whose goods the tasks list. */
  goods: string
  brand: { shopId: string; brandName: string; art: string }
}

const day = (days: number) => inDays(days).slice(0, 10)
const art = (name: string) => pictured(`paradise/prize/${name}`)

const LIPSTICK: Prize = {
  id: '41',
  name: '丝绒哑光口红',
  url: art('lipstick'),
  prizeType: 3,
  stock: 12,
  skuId: '500101',
}
const TEA: Prize = {
  id: '42',
  name: '明前龙井礼盒',
  url: art('teacup-without-handle'),
  prizeType: 3,
  stock: 1,
  skuId: '502901',
  goneAfter: 2,
}
const BAG: Prize = {
  id: '43',
  name: '头层牛皮手提托特包',
  url: art('handbag'),
  prizeType: 3,
  stock: 0,
  skuId: '500801',
}
const COFFEE: Prize = {
  id: '44',
  name: '总店咖啡兑换券',
  url: art('hot-beverage'),
  prizeType: 4,
  stock: 30,
  ...atCounter(),
}
const COUPON: Prize = {
  id: '45',
  name: '满99减20优惠券',
  url: art('admission-tickets'),
  prizeType: 1,
  stock: 50,
  prizeValue: '3271',
  couponStartDate: day(0),
  couponEndDate: day(30),
  suitType: '全场商品',
}
const BEAR: Prize = {
  id: '47',
  name: '青禾小熊公仔',
  url: art('teddy-bear'),
  prizeType: 4,
  stock: 9,
  ...atCounter(),
}
const BLIND_BOX: Prize = {
  id: '46',
  name: '新年盲盒',
  url: art('wrapped-gift'),
  prizeType: 2,
  stock: 20,
  holds: BEAR,
}
const LANTERN: Prize = {
  id: '48',
  name: '手提花灯一盏',
  url: art('red-paper-lantern'),
  prizeType: 3,
  stock: 9,
  ...atCounter(),
}
const COOKIES: Prize = {
  id: '49',
  name: '黄油曲奇小铁盒',
  url: art('cookie'),
  prizeType: 3,
  stock: 9,
  skuId: '503401',
}

const template = (skin: SkinName, type: string, tip1: string, tip2: string): WaterTemplate => ({
  tip1,
  tip2,
  templateComponent: {
    TemplateType: type,
    ...Object.fromEntries(SKIN_PICTURES.map((name) => [name, pictured(`paradise/${skin}/${name}`)])),
  },
})

const info = (id: string, name: string, deed: string): WaterInfo => ({
  id,
  name,
  status: 2,
  detail: `活动规则：先选一份喜欢的礼品，再用每天做任务得到的奖励${deed}。每升一级都有惊喜，满级即可领取所选礼品。礼品数量有限，先到先得。`,
  methodUrl: microPage(3200),
  shareImg: pictured('paradise/share'),
  advers: [
    {
      id: '2',
      position: 2,
      imgUrl: pictured('paradise/advert/admission-tickets'),
      name: '领券',
      jumpLink: '/pages/coupon/coupon-centre/index',
    },
    {
      id: '1',
      position: 1,
      imgUrl: pictured('paradise/advert/shopping-bags'),
      name: '年货节',
      jumpLink: microPage(2009),
    },
  ],
  dripImg: '1',
  sprinkImg: '1',
})

const BEAUTY = { shopId: '301', brandName: '青禾美妆馆', art: 'lotion-bottle' }
const SPORT = { shopId: '302', brandName: '北岸运动', art: 'running-shoe' }

export const GAMES: Game[] = [
  {
    id: '3201',
    skin: 'tree',
    info: info('3201', '青禾种树得好礼', '给小树浇水'),
    template: template('tree', '1', '再浇${num}滴水就长大啦', '水滴'),
    stages: [
      { name: '树苗', from: 0 },
      { name: '小树', from: 30, gifts: [COOKIES] },
      { name: '大树', from: 60, gifts: [COUPON] },
      { name: '果树', from: 100, gifts: [COFFEE, COUPON], lottery: '9' },
    ],
    total: 150,
    prizes: [LIPSTICK, TEA, BAG, COFFEE, BLIND_BOX],
    goods: 'food',
    brand: BEAUTY,
  },
  {
    id: '3202',
    skin: 'snowman',
    info: info('3202', '青禾堆雪人赢盲盒', '把雪人堆高'),
    template: template('snowman', '2', '再堆${num}个雪球就长高啦', '雪球'),
    stages: [
      { name: '雪堆', from: 0 },
      { name: '雪球', from: 30, gifts: [COFFEE] },
      { name: '雪娃娃', from: 60, lottery: '9' },
      { name: '大雪人', from: 100, gifts: [LANTERN] },
    ],
    total: 150,
    prizes: [BLIND_BOX, LIPSTICK, COFFEE],
    goods: 'home',
    brand: SPORT,
  },
  {
    id: '3203',
    skin: 'beast',
    info: info('3203', '青禾炸年兽开宝箱', '放鞭炮赶年兽'),
    template: template('beast', '3', '再放${num}个鞭炮开宝箱', '鞭炮'),
    stages: [
      { name: '缝隙', from: 0 },
      { name: '裂口', from: 30, gifts: [LANTERN] },
      { name: '半开', from: 60, lottery: '9' },
      { name: '大开', from: 100, gifts: [COOKIES, COUPON], lottery: '9' },
    ],
    total: 150,
    prizes: [COUPON, LIPSTICK, COFFEE],
    goods: 'food',
    brand: BEAUTY,
  },
]

/** One that is over, and one that has not begun. */
export const ENDED: Game = {
  ...GAMES[0],
  id: '3204',
  info: { ...GAMES[0].info, id: '3204', name: '青禾秋日种树', status: 3 },
}
export const ANNOUNCED = '3205'
