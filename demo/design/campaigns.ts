import { bestSellers, findGoods } from '../goods'
import { block, floorOf, goodsOf, head, icon, linked, microPage, page, pictured, pictures } from './entries'
import { SALE, SEASON } from './links'
import { goodsBlock, goodsTabs, groups, newPersonGift } from './selling'

const RED = '#dd2a33'
const CARD = { marginTopSpacing: 10, marginLeftSpacing: 12, marginRightSpacing: 12 }
const INSET = { paddingLeftSpacing: 12, paddingRightSpacing: 12 }

const hub = page(2500, '活动中心', [
  head('活动中心', RED),
  pictures(linked('banners/new-year', SEASON, '新年礼遇季')),
  block('navButtonComponent', {
    rowNum: 4,
    swipeRowNum: 4,
    textColor: '#5d5d66',
    fontSize: 12,
    imgFontSpacing: 4,
    lineSpacing: 6,
    marginTopSpacing: 6,
    navButtons: [
      icon('限时特卖', 'alarm-clock', microPage(2503)),
      icon('邻里接龙', 'houses', '/pages/jielong/index'),
      icon('券膨胀', 'balloon', microPage(2505)),
      icon('足球竞猜', 'soccer-ball', microPage(2507)),
      icon('金牌竞猜', '1st-place-medal', microPage(2508)),
      icon('好物会场', 'shopping-bags', microPage(2501)),
      icon('发现', 'compass', microPage(2502)),
      icon('分类好物', 'card-index-dividers', microPage(2504)),
      icon('我的关注', 'red-heart', microPage(2510)),
      icon('兑换中心', 'admission-tickets', microPage(2509)),
      icon('直播间', 'television', '/pages/live/room-list/index'),
      icon('回归有礼', 'wrapped-gift', '/pages/backcoupon/backcoupon'),
      icon('往期活动', 'hourglass-done', microPage(2506)),
      icon('游乐场', 'ferris-wheel', microPage(3111)),
    ],
  }),
  newPersonGift(),
])

const layouts = page(2501, '好物会场', [
  head('好物会场', '#26382d'),
  goodsBlock('今日主推', {
    showType: 'row',
    goodsFromType: 1,
    goodsList: goodsOf('beauty').slice(0, 2),
    ...INSET,
  }),
  goodsBlock('爆款九宫格', {
    showType: 'nine',
    goodsFromType: 1,
    goodsList: bestSellers.slice(0, 8),
    bgImage: pictured('campaign/nine'),
    ShowTagPrice: 1,
    priceSize: 15,
    imageUrls: pictured('dressing/saving'),
    ShowPrice: 1,
    topPriceSize: 12,
  }),
  goodsBlock('年货清单', {
    showType: 'three',
    goodsFromType: 7,
    groupingList: groups('food', 'home'),
    goodsStyle: 2,
    goodsPuantity: 6,
    goodsSpace: 6,
    ...INSET,
  }),
  goodsBlock('数码潮品', { showType: 'card', goodsFromType: 1, goodsList: goodsOf('tech').slice(0, 4) }),
  goodsBlock('猜你喜欢', { showType: 'waterfall', goodsFromType: 2 }),
])

const mixed = page(2502, '发现', [
  head('发现', '#2c2a3f'),
  goodsBlock('', {
    showType: 'tradeState',
    goodsSpace: 8,
    paddingTopSpacing: 10,
    leftShowMark: 2,
    isSwiper: 1,
    swiperobj: {
      type: 'swiper',
      height: 245,
      interval: 4000,
      goodsList: (['beauty', 'sport'] as const).map((shop) => ({
        imageUrl: pictured(`posters/${shop}`),
        pageUrl: floorOf(shop),
      })),
    },
    isSpecial: 1,
    specialImgUrl: pictured('campaign/advert'),
    specialUrl: SALE,
    isTheme: 1,
    themeImgUrl: pictured('posters/kids'),
    themeUrl: floorOf('kids'),
  }),
])

function offer(id: string) {
  const { name, picUrls, priceDown } = findGoods(id)!
  return { id: `9${id}`, name, picUrl: picUrls[0], price: Number(priceDown) }
}

const SALE_TEXT = { titleColor: '#1c1c1f', subtitleColor: '#5d5d66' }
const FLASH_SALE = { ...CARD, ...SALE_TEXT, background: '#fbe3e1' }

const sale = page(2503, '限时特卖', [
  head('限时特卖', RED),
  block('seckillComponent', {
    ...FLASH_SALE,
    seckillId: '802',
    title: '品牌闪购',
    subtitle: '先挑好，开抢不手慢',
  }),
  block('seckillComponent', {
    ...FLASH_SALE,
    marginBottomSpacing: 10,
    seckillId: '801',
    showType: 2,
    lineSpacing: 4,
    title: '正在疯抢',
    subtitle: '数量有限，售完即止',
  }),
  block('bargainComponent', {
    ...SALE_TEXT,
    pageSpacing: 10,
    title: '好友砍价',
    subtitle: '喊上好友，砍到底价',
    background: '#f9ebd2',
    goodsList: Object.entries({ 5020: 59, 5024: 29, 5016: 69 }).map(([id, bargainPrice]) => ({
      ...offer(id),
      bargainPrice,
      groupMarkUrl: [pictured('marks/new')],
    })),
  }),
  block('grouponComponent', {
    title: '邻里拼团',
    titleColor: '#ffffff',
    subtitle: '一起买，更划算',
    subtitleColor: '#ffe9d6',
    background: '#c23a2e',
    goodsList: ['5029', '5030', '5031', '5032'].map(offer).map((item, index) => ({
      ...item,
      grouponPrice: Math.round(item.price * 0.7),
      grouponNum: 2 + index,
      launchNum: 326 - 61 * index,
    })),
  }),
  block('couponComponent', {}),
])

const inflation = (id: number, activityId: string) =>
  page(id, '新年券膨胀', [head('新年券膨胀', '#d92b35'), block('swellComponent', { activityId })])

const football = page(
  2507,
  '足球竞猜',
  [
    head('足球竞猜', '#12452f'),
    block('guesscompetitionComponent', {
      guessingType: 'football',
      paddingTopSpacing: 136,
      pageUrl: floorOf('sport'),
    }),
  ],
  { background: ['campaign/pitch', 700] },
)

const goldMedals = page(
  2508,
  '金牌竞猜',
  [
    head('金牌竞猜', '#a5161f'),
    block('guesscompetitionComponent', { guessingType: 'goldMedal', pageUrl: floorOf('sport') }),
  ],
  { background: ['campaign/podium', 700] },
)

const title = (text: string, subTitle: string) =>
  block('titleTextComponent', { title: text, subTitle, marginTopSpacing: 8 })

const exchange = page(2509, '兑换中心', [
  head('兑换中心', '#7f5d3d'),
  block('activateComponent', {
    color: '#ffffff',
    btn_background: '#a07a56',
    detail: '输入或扫描纸质券上的兑换码，激活后到店使用',
  }),
  block('showRedPackage', {
    ...CARD,
    backgroundImg: pictured('campaign/red-pack'),
    paddingTopSpacing: 22,
    paddingLeftSpacing: 108,
  }),
  title('直播日历', '每晚八点，专柜老师在线讲解'),
  block('tiktokLivingComponent', { bgColor: '#ffffff', paddingTopSpacing: 8, paddingBottomSpacing: 12 }),
])

const followed = page(2510, '我的关注', [
  head('我的关注', '#5b2733'),
  goodsBlock('你收藏的商品', { showType: 'row', goodsFromType: 6, goodsStyle: 2, ...INSET }),
  goodsBlock('为你挑选', { showType: 'card', goodsFromType: 5 }),
])

const rules = page(2511, '活动规则', [
  head('活动规则', '#d92b35'),
  title('一、做任务', '每完成一个任务，获得一次膨胀机会'),
  title('二、去膨胀', '每膨胀一次，优惠券升一级，最高 88 元'),
  title('三、领优惠券', '随时可以领取，领取后不能继续膨胀'),
])

export const campaignPages = [
  hub,
  layouts,
  mixed,
  sale,
  page(2504, '分类好物', [
    head('分类好物', '#5a3212'),
    pictures({ imageUrl: pictured('banners/food') }),
    goodsTabs(),
  ]),
  inflation(2505, '2561'),
  inflation(2506, '2562'),
  football,
  goldMedals,
  exchange,
  followed,
  rules,
]
