import { bestSellers } from '../goods'
import { looks } from '../pictures/looks'
import { shops, type ShopKey } from '../shops'
import {
  band,
  block,
  doors,
  floorOf,
  FLOORS,
  goodsCards,
  goodsOf,
  goodsRow,
  head,
  notices,
  page,
  pictured,
  pictures,
  rounded,
  shelf,
  tabbed,
} from './entries'
import * as links from './links'
import { GOOD_THINGS, GUIDE, JOURNAL, SEASON } from './links'
import { advertDialog } from './selling'

const SHOPS = Object.keys(FLOORS) as ShopKey[]

const OFFER = { tag: '会员', content: '新年礼遇季，全馆满 599 减 120', pageUrl: SEASON }
const HOURS = { tag: '门店', content: '营业时间 10:00 至 22:00，金卡免费停车一小时', pageUrl: GUIDE }

/** A shop's own page. Under a category tab of the home page it goes without its bar, notices and title. */
function floor(shop: ShopKey, index: number) {
  const { title, colours } = looks[shop]
  const others = [1, 2, 3].map((step) => SHOPS[(index + step) % SHOPS.length])
  return page(FLOORS[shop], title, [
    head(title, colours[1]),
    notices(OFFER, HOURS),
    pictures({ imageUrl: pictured(`banners/${shop}`) }),
    block('titleTextComponent', {
      title: shops[shop].name,
      subTitle: `${shops[shop].floor} 专柜正品，到店自提或同城配送`,
      pageUrl: GUIDE,
    }),
    goodsCards(shop),
    goodsRow(
      '大家还在买',
      'cuIcon-hot',
      GOOD_THINGS,
      bestSellers.filter((item) => item.shop !== shop).slice(0, 6),
    ),
    band('再逛逛'),
    doors(...others),
  ])
}

const BY_FLOOR: ShopKey[] = ['food', 'beauty', 'women', 'sport', 'kids', 'tech', 'home']

const guide = page(2008, '楼层导览', [
  head('楼层导览', '#2c2a3f'),
  block('imageComponent', {
    imageUrl: pictured('dressing/store'),
    height: 170,
    canLongPress: 1,
    pageUrl: '/pages/shop/shop-list/index',
  }),
  notices({ ...HOURS, pageUrl: '' }, OFFER),
  block('shopComponent', {
    titleShow: '1',
    title: '品牌专柜',
    titleIcon: 'cuIcon-shop',
    titleColor: '#1c1c1f',
    background: 'bg-white',
    marginBottomSpacing: 8,
    paddingTopSpacing: 12,
    paddingBottomSpacing: 4,
    paddingLeftSpacing: 12,
    paddingRightSpacing: 12,
    shopInfoData: BY_FLOOR.map((shop) => ({
      id: shops[shop].id,
      name: shops[shop].name,
      imgUrl: pictured(`fronts/${shop}`),
    })),
  }),
  block('advertComponent', {
    advertType: 'tabAnchor',
    background: 'transparent',
    swiperList: BY_FLOOR.map((shop) =>
      tabbed(`${shops[shop].floor} ${looks[shop].label}-inset`, shelf(shop)),
    ),
  }),
  band('读读专柜老师的手记', JOURNAL),
  band('扫一扫专柜的二维码', '/pages/shop/enter/enter?scene=sf%3D%26id%3D301'),
  band('兰山居商品扫码', '/pages/shop/lanshanju/index'),
  band('钱包与付款', links.WALLET),
  band('自助寄存柜', links.LOCKERS),
  band('分享赚佣金', links.AFFILIATES),
  band('发票样例', links.INVOICES),
  band('会员活动', links.EVENTS),
  band('充电宝旧版页面', links.POWER_BANKS),
])

const season = page(
  2009,
  '新年礼遇季',
  [
    head('新年礼遇季', '#3b2430'),
    block('swiperComponent', {
      swiperType: 'card-swiper',
      background: 'transparent',
      paddingTopSpacing: 8,
      height: 157,
      interval: 4000,
      dotStyle: 'round-dot',
      swiperList: (['beauty', 'women', 'food'] as const).map((shop) => ({
        imageUrl: pictured(`banners/${shop}-whole`),
        pageUrl: floorOf(shop),
      })),
      ...rounded(12),
    }),
    block('titleTextComponent', {
      title: '把心意挑得刚刚好',
      subTitle: '会员满 599 减 120，到店免费礼盒包装',
      textPosition: 'center',
      fontSize: 19,
      marginTopSpacing: 10,
    }),
    block('swiperComponent', {
      swiperType: '3D-swiper',
      background: 'transparent',
      height: 290,
      leftRightpadding: 35,
      goodsFromType: 1,
      goodsList: goodsOf('beauty').slice(0, 2).concat(goodsOf('women').slice(1, 4)),
      imageUrls: pictured('dressing/saving'),
      imgTop: 10,
      imgLeft: 10,
      ShowPrice: 1,
      topPriceSize: 13,
      ...rounded(8),
    }),
    goodsRow('送长辈', 'cuIcon-present', floorOf('food'), goodsOf('food')),
    goodsRow('送孩子', 'cuIcon-like', floorOf('kids'), goodsOf('kids')),
    band('更多礼物'),
    doors('beauty', 'tech', 'home'),
  ],
  {
    background: ['dressing/night', 200],
    settings: {
      ...advertDialog,
      intervalNumber: 1,
      intervalTime: 24,
      newcustomerinfo: { isShow: 1, newcustomerId: '31' },
      // It has ended, and does not pop up.
      lottery: { isShow: 1, lotteryId: '3104' },
    },
  },
)

export const microPages = [...SHOPS.map(floor), guide, season]
