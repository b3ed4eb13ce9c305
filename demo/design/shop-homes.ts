import type { ShopDesign } from '@/api/shops'
import type { BlockValue } from '@/components/blocks/blocks'
import type { GroupTab } from '@/components/blocks/goods-groups/value'
import type { shopBlocks } from '@/components/blocks/shop-blocks'
import { BOUTIQUE, brandOfShop, brandPicture } from '../brands'
import { shops } from '../shops'
import { block, goodsOf, goodsRow, page, pictured, pictures, rounded, shelf, type Entry } from './entries'
import { GUIDE, JOURNAL, SEASON } from './links'

/** A block that only shops have, or have in their own way. */
const shopBlock = <Name extends keyof typeof shopBlocks>(
  componentName: Name,
  data: BlockValue<Name, typeof shopBlocks>,
): Entry => ({ componentName, data })

function home(shopId: string, entries: Entry[], settings: ShopDesign['pageComponent'] = {}): ShopDesign {
  const design = page(2500 + Number(shopId), brandOfShop(shopId)!.name, entries)
  return { ...design, pageComponent: { componentsList: design.pageComponent?.componentsList, ...settings } }
}

const PICKED = 1
const BEST_SELLERS = 4
const SIDES = { marginLeftSpacing: 12, marginRightSpacing: 12 }

const shopGoods = (title: string, goodsFromType: number, showType: string) =>
  block('goodsComponent', {
    title,
    titleShow: 1,
    goodsFromType,
    goodsList: goodsFromType === PICKED ? goodsOf('beauty') : undefined,
    showType,
    goodsSpace: 4,
    paddingLeftSpacing: 8,
    paddingRightSpacing: 8,
  })

const beautyGoods = goodsOf('beauty')
const offers = beautyGoods.map(({ id, name, picUrls, priceDown }) => ({
  id,
  name,
  picUrl: picUrls[0],
  price: Number(priceDown),
}))

const tab = (name: string, showType: string, from: number): GroupTab => ({
  name,
  itemWidth: 110,
  contentSet: { showType, contentStyle: '1', goodsSpace: 4, goodsList: beautyGoods.slice(from, from + 4) },
})

const door = (navName: string, art: string, pageUrl: string) => ({
  navName,
  imageUrl: pictured(`brands/icons/${art}`),
  pageUrl,
})

const beauty = [
  shopBlock('couponShopComponent', { height: 110 }),
  shopBlock('noticeComponent', {
    interval: 4000,
    pageSpacing: 10,
    noticeList: [
      { tag: '会员', content: '入会即送 20 元专柜券', pageUrl: SEASON },
      { tag: '门店', content: '1F 专柜提供免费肤质测试', pageUrl: GUIDE },
    ],
  }),
  block('swiperComponent', {
    paddingLeftSpacing: 12,
    paddingRightSpacing: 12,
    background: 'transparent',
    height: 157,
    interval: 4000,
    dotStyle: 'round-dot',
    swiperList: ['beauty', 'new-year'].map((name) => ({
      imageUrl: pictured(`banners/${name}-whole`),
      pageUrl: SEASON,
    })),
    ...rounded(12),
  }),
  block('navButtonComponent', {
    rowNum: 4,
    swipeRowNum: 1,
    marginTopSpacing: 14,
    fontSize: 12,
    imgFontSpacing: 4,
    marginBottomSpacing: 8,
    navButtons: [
      door('新年礼遇', 'wrapped-gift', SEASON),
      door('领券中心', 'ticket', '/pages/coupon/coupon-centre/index'),
      door('美妆手记', 'open-book', JOURNAL),
      door('到店导览', 'department-store', GUIDE),
    ],
  }),
  block('seckillComponent', { title: '限时秒杀', background: '#ffffff', ...SIDES, marginBottomSpacing: 10 }),
  shopGoods('新品到柜', PICKED, 'three'),
  block('couponComponent', {}),
  block('bargainComponent', {
    title: '好友砍价',
    subtitle: '砍到底价带回家',
    background: '#f9ebd2',
    pageSpacing: 10,
    goodsList: offers
      .slice(0, 4)
      .map((item) => ({ ...item, id: `9${item.id}`, bargainPrice: Math.round(item.price * 0.6) })),
  }),
  block('grouponComponent', {
    title: '闺蜜拼团',
    subtitle: '一起买，更划算',
    titleColor: '#ffffff',
    subtitleColor: '#ffe3ec',
    background: '#b4616f',
    pageSpacing: 10,
    goodsList: offers.slice(2).map((item, index) => ({
      ...item,
      grouponPrice: Math.round(item.price * 0.8),
      grouponNum: 2,
      launchNum: 86 - 9 * index,
    })),
  }),
  block('titleTextComponent', { title: '专柜老师的推荐', subTitle: '冬天这样护肤就够了', pageUrl: JOURNAL }),
  pictures(shelf('beauty')),
  block('imageListComponent', { imageUrls: [pictured('banners/journal')], pageUrls: [JOURNAL] }),
  goodsRow('回购榜', 'cuIcon-hot', SEASON, beautyGoods),
  block('imageComponent', { imageUrl: pictured('dressing/store'), height: 160, pageUrl: GUIDE, ...SIDES }),
  shopBlock('shopInfoComponent', {}),
  shopBlock('searchComponent', {
    color: '#ffffff',
    radius: 38,
    textPosition: 'center',
    placeholder: '搜索本店商品',
  }),
  block('goodsGroupingComponent', {
    background: '#f5f5f7',
    textColor: '#5d5d66',
    selectTextColor: '#dd2a33',
    textSize: 15,
    selectTextSize: 16,
    paddingLeftSpacing: 8,
    paddingRightSpacing: 8,
    navButtons: [tab('明星单品', 'card', 0), tab('护肤', 'row', 1), tab('香氛礼盒', 'card', 2)],
  }),
]

const boutique = [
  shopBlock('shopGiftCardComponent', {
    title: '我的兰山居礼品卡',
    subtitle: '美好生活值得拥有，美好生活应有尽有',
    showQrCode: '1',
    background: '#ffffff',
    btnBgColor: '#56765f',
    ...SIDES,
    marginTopSpacing: 10,
    paddingTopSpacing: 10,
    paddingBottomSpacing: 14,
    paddingLeftSpacing: 14,
    paddingRightSpacing: 14,
  }),
  shopBlock('couponShopComponent', {}),
  shopBlock('shopInfoComponent', {}),
  shopGoods('山居好物', BEST_SELLERS, 'card'),
]

const sport = [
  shopBlock('couponShopComponent', {}),
  shopBlock('shopInfoComponent', {}),
  shopGoods('本店热卖', BEST_SELLERS, 'row'),
]

/** The designed homes, by shop id. The other shops show their best sellers. */
export const shopDesigns: Partial<Record<string, ShopDesign>> = {
  [shops.beauty.id]: home(shops.beauty.id, beauty, {
    shareShow: '1',
    shareTitle: '青禾美妆馆，专柜正品',
    shareImageUrl: brandPicture('head', shops.beauty.id),
  }),
  [shops.sport.id]: home(shops.sport.id, sport),
  [BOUTIQUE]: home(BOUTIQUE, boutique, { tabbarItems: [{ text: '山居' }] }),
}
