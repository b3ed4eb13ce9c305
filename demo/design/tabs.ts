import type { CategoryTab } from '@/components/blocks/category/value'
import { goods } from '../goods'
import { BAR, DEALS, TILES } from '../pictures/zones'
import type { ShopKey } from '../shops'
import {
  articles,
  band,
  block,
  doors,
  floorOf,
  goodsOf,
  goodsRow,
  icon,
  linked,
  page,
  pictured,
  pictures,
  rounded,
  shelf,
  tabbed,
  zone,
} from './entries'
import { CAMPAIGNS, GOOD_THINGS, GUIDE, JOURNAL, SEASON } from './links'
import { ALL_GROUPS, goodsBlock, goodsTabs, homeSettings, newPersonGift } from './selling'

const BRAND = '#dd2a33'

const inPlace = (navName: string, shop?: ShopKey): CategoryTab => ({
  navName,
  pageUrl: shop && floorOf(shop),
  isNewPage: 0,
  itemWidth: 48,
})

/* A zone that links to one of these shows goods, and takes no taps beside them. After "customUrl:" the link is an ordinary one. */
const SECKILL_LIST = '/pages/seckill/seckill-list/index?categoryId=1'
const BARGAIN_LIST = '/pages/bargain/bargain-list/index'

const ranking = (label: string, id: string, background: string) =>
  tabbed(label, { contentType: 'pop', rankingGoodsId: [{ id }], background, backgroundRadius: 12 })

const home = page(
  1001,
  '青禾美妆',
  [
    block('searchComponent', {
      background: BRAND,
      color: '#ffffff',
      radius: 20,
      textColor: '#5d5d66',
      texts: [{ name: '丝绒哑光口红' }, { name: '年货礼盒' }],
      paddingLeftSpacing: 7,
      paddingRightSpacing: 3,
      showLeftTitle: 1,
      leftTitle: '青禾百货',
      leftTitleColor: '#ffffff',
      leftTitleSize: 17,
      showMessage: 1,
    }),
    block('goodsCategoryComponent', {
      navButtons: [
        inPlace('推荐'),
        inPlace('美妆', 'beauty'),
        inPlace('女装', 'women'),
        inPlace('运动', 'sport'),
        inPlace('母婴', 'kids'),
        inPlace('家居', 'home'),
        inPlace('食品', 'food'),
        inPlace('数码', 'tech'),
      ],
      background: BRAND,
      height: 32,
      textColor: '#ffffff',
      fontSize: 14,
      paddingTopSpacing: 2,
      paddingLeftSpacing: 4,
      paddingRightSpacing: 12,
      fixedRight: 1,
      rightPageUrl: GUIDE,
      rightImageUrl: pictured('dressing/floors'),
      rightLabel: '楼层',
    }),
    block('advertComponent', {
      background: 'transparent',
      interval: 4000,
      dotStyle: 'round-dot',
      indicatorColor: 'rgb(255 255 255 / 45%)',
      indicatorActiveColor: '#ffffff',
      swiperList: [
        linked('banners/new-year', SEASON, '新年礼遇季'),
        linked('banners/food', floorOf('food'), '年货先备起来'),
        linked('banners/sport', floorOf('sport'), '开年动起来'),
        linked('banners/home', floorOf('home'), '把家过成诗'),
      ],
    }),
    block('navButtonComponent', {
      navButtons: [
        icon('美妆馆', 'lipstick', floorOf('beauty')),
        icon('当季新装', 'coat', floorOf('women')),
        icon('运动户外', 'running-shoe', floorOf('sport')),
        icon('家居生活', 'couch-and-lamp', floorOf('home')),
        icon('风味食集', 'tangerine', floorOf('food')),
        icon('数码潮品', 'headphone', floorOf('tech')),
        icon('母婴童趣', 'teddy-bear', floorOf('kids')),
        icon('新年礼遇', 'red-envelope', SEASON),
        icon('楼层导览', 'department-store', GUIDE),
        icon('活动中心', 'party-popper', CAMPAIGNS),
        icon('领券中心', 'admission-tickets', '/pages/coupon/coupon-centre/index'),
        icon('礼品卡', 'wrapped-gift', '/pages/gift/my-gift-card/index'),
        icon('停车缴费', 'p-button', '/pages/parkinglot/parking-home/index'),
        icon('充电宝', 'battery', '/pages/power-bank/scan/index'),
        icon('每日签到', 'calendar', '/pages/signrecord/signrecord-info/index'),
        icon('收货地址', 'round-pushpin', '/pages/user/user-address/list/index'),
        icon('穿搭灵感', 'handbag', '/pages/third-tab/index?selectPoi=1'),
        icon('全部分类', 'shopping-bags', '/pages/goods/goods-category/index'),
        icon('热卖榜', 'trophy', '/pages/ranking/goods-ranking/index?id=all'),
        icon(
          '送礼指南',
          'ribbon',
          `/pages/goods/goods-bygroup/index?groupIds=gifts,beauty,food&title=送礼指南`,
        ),
        icon('青禾手记', 'open-book', JOURNAL),
        icon('东北话', 'ear', 'dialog:showNortheastActivity'),
        icon('青禾乐园', 'deciduous-tree', '/pages/sproutParadise/home/index?id=3201'),
      ],
      rowNum: 5,
      swipeRowNum: 2,
      textColor: '#5d5d66',
      fontSize: 11,
      imgFontSpacing: 4,
      lineSpacing: 4,
      indicatorColor: '#dcdce2',
      indicatorActiveColor: BRAND,
      marginTopSpacing: 4,
      paddingLeftSpacing: 4,
      paddingRightSpacing: 4,
    }),
    block('advertComponent', {
      advertType: 'seckillHotZone',
      swiperList: [
        {
          imageUrl: pictured('zones/deals'),
          hotZones: [
            zone(DEALS.size, DEALS.seckillHeading, `customUrl:${SECKILL_LIST}`, '限时秒杀'),
            zone(DEALS.size, DEALS.seckill, SECKILL_LIST, '限时秒杀'),
            zone(DEALS.size, DEALS.bargainHeading, `customUrl:${BARGAIN_LIST}`, '好友砍价'),
            zone(DEALS.size, DEALS.bargain, BARGAIN_LIST, '好友砍价'),
          ],
        },
      ],
    }),
    pictures({
      imageUrl: pictured('zones/tiles'),
      hotZones: [
        zone(TILES.size, TILES.large, floorOf('beauty'), '冬日润泽'),
        zone(TILES.size, TILES.upper, floorOf('women'), '当季新装'),
        zone(TILES.size, TILES.lower, GOOD_THINGS, '青禾好物'),
      ],
    }),
    goodsRow(
      '本周上新',
      'cuIcon-new',
      GOOD_THINGS,
      goods.filter((_item, index) => index % 6 === 1),
    ),
    block('advertComponent', {
      advertType: 'tabSwiper',
      background: 'transparent',
      marginLeftSpacing: 12,
      marginRightSpacing: 12,
      marginBottomSpacing: 8,
      swiperList: [
        ranking('热卖榜', 'all', '#fbe3e1'),
        ranking('年货榜', 'food', '#f9ebd2'),
        ranking('穿搭榜', 'women', '#efe5d8'),
        ranking('运动榜', 'sport', '#dfeaf6'),
      ],
    }),
    goodsRow('暖冬居家', 'cuIcon-like', floorOf('home'), goodsOf('home')),
    pictures(linked('banners/journal', JOURNAL, '青禾手记')),
    goodsBlock('猜你喜欢', { showType: 'waterfall', goodsFromType: 7, groupingList: ALL_GROUPS }),
  ],
  { background: ['dressing/sky', 260], settings: homeSettings.all },
)

const goodThings = page(
  1002,
  '青禾好物',
  [
    block('advertComponent', {
      background: '#26382d',
      swiperList: [
        {
          imageUrl: pictured('zones/bar'),
          hotZones: [
            zone(BAR.size, BAR.season, SEASON, '新年礼遇'),
            zone(BAR.size, BAR.guide, GUIDE, '楼层导览'),
          ],
        },
      ],
    }),
    block('searchComponent', {
      color: '#ffffff',
      radius: 20,
      textColor: '#5d5d66',
      searchHeight: 34,
      texts: [{ name: '明前龙井' }, { name: '香薰蜡烛' }],
      paddingTopSpacing: 4,
      paddingLeftSpacing: 12,
      paddingRightSpacing: 12,
    }),
    block('swiperComponent', {
      background: 'transparent',
      height: 180,
      interval: 4000,
      dotStyle: 'square-dot',
      swiperList: (['food', 'home', 'tech'] as const).map((shop) => ({
        imageUrl: pictured(`banners/${shop}`),
        pageUrl: floorOf(shop),
      })),
    }),
    doors('food', 'home', 'kids'),
    newPersonGift(),
    band('买手严选'),
    block('swiperComponent', {
      swiperType: '3D-swiper',
      background: 'transparent',
      height: 290,
      interval: 4500,
      duration: 600,
      leftRightpadding: 35,
      shadow: '0',
      goodsFromType: 7,
      groupingList: [{ id: 'food' }, { id: 'home' }, { id: 'tech' }],
      imageUrls: pictured('dressing/saving'),
      imgTop: 10,
      imgLeft: 10,
      ShowPrice: 1,
      topPriceSize: 13,
      ...rounded(8),
    }),
    block('advertComponent', {
      advertType: 'tabSwiper',
      background: 'transparent',
      swiperList: [
        tabbed('食集-inset', shelf('food')),
        tabbed('家居-inset', shelf('home')),
        tabbed('数码-inset', shelf('tech')),
        tabbed('母婴-inset', shelf('kids')),
      ],
    }),
    goodsRow('年货清单', 'cuIcon-present', floorOf('food'), goodsOf('food')),
    doors('tech', 'sport', 'beauty'),
    goodsTabs(),
  ],
  { background: ['dressing/forest', 240] },
)

const stroll = page(1003, '逛逛', [
  block('goodsCategoryComponent', {
    background: '#ffffff',
    textColor: '#1c1c1f',
    fontSize: 15,
    paddingLeftSpacing: 6,
    paddingRightSpacing: 12,
    navButtons: [
      inPlace('精选'),
      inPlace('穿搭', 'women'),
      inPlace('家居', 'home'),
      inPlace('风味', 'food'),
      {
        navName: '羊绒围巾;挂耳咖啡;降噪耳机',
        imageUrl: pictured('dressing/search'),
        itemWidth: 104,
        itemSpace: 4,
        isNewPage: 1,
        pageUrl: '/pages/goods/goods-list/index',
      },
    ],
  }),
  block('swiperComponent', {
    swiperType: '3D-swiper',
    isShow: '1',
    background: 'transparent',
    paddingTopSpacing: 14,
    height: 225,
    interval: 4000,
    leftRightpadding: 4,
    mainWidth: 100,
    swiperList: (['women', 'beauty', 'home', 'food', 'sport'] as const).map((shop) => ({
      imageUrl: pictured(`posters/${shop}`),
      pageUrl: floorOf(shop),
    })),
    ...rounded(12),
  }),
  pictures(linked('banners/journal', JOURNAL, '青禾手记')),
  articles(),
])

export const tabs = [home, goodThings, stroll]
