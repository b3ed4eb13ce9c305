import type { Component } from 'vue'
import { isOn } from '@/utils/values'
import DivAdvert from './advert/DivAdvert.vue'
import DivGoodsCategory from './category/DivGoodsCategory.vue'
import DivHead from './head/DivHead.vue'
import DivImageList from './image/DivImageList.vue'
import DivNavButton from './nav-button/DivNavButton.vue'
import DivSearch from './search/DivSearch.vue'

/** The props and listeners that the list can pass to a block beside its record. */
export type Handed =
  | 'isStatusBar'
  | 'isBack'
  | 'pageSelectPoi'
  | 'preselects'
  | 'onGetpage'
  | 'onOpenRulePopup'
  | 'onSwellInvite'
  | 'shopId'
  | 'shopInfo'
  | 'isVideo'
  | 'onShareShowFun'
  | 'onCouponTaken'

export type Block = {
  /** Whether the designed tabs render this block too, not only micro-pages. */
  onTabs?: boolean
  takes?: Handed[]
  /** A class for the block's root, such as a colour class. */
  class?: string
  /** The block waits for the open-screen advert: goods rows (1) until it ends, other goods (2) a little longer. */
  heavy?: 1 | 2
  /** True for a record with which the block must mount when the page opens, wherever it stands. */
  eager?: (value: Record<string, unknown>) => boolean
} & (
  | /** Bundled with the app, for the first screen of the home tab. */ { component: Component }
  | /** Fetched for the first page that has it. */ { file: () => Promise<{ default: Component }> }
)

/** The blocks of designed pages, by the type name in their record. An unknown type renders nothing. */
// prettier-ignore
export const blocks = {
  activateComponent: { file: () => import('./activate/DivActivate.vue') },
  advertComponent: { component: DivAdvert, onTabs: true, takes: ['isStatusBar'] },
  articleListComponent: { file: () => import('./article-list/DivArticleList.vue'), onTabs: true },
  bargainComponent: { file: () => import('./sales/DivBargain.vue') },
  couponComponent: { file: () => import('./coupon/DivCoupon.vue') },
  goodsCategoryComponent: { component: DivGoodsCategory, onTabs: true, takes: ['isStatusBar', 'pageSelectPoi', 'preselects', 'onGetpage'] },
  goodsComponent: { file: () => import('./goods/DivGoods.vue'), onTabs: true, heavy: 2 },
  goodsGroupingComponent: { file: () => import('./goods-groups/DivGoodsGroups.vue'), onTabs: true, heavy: 2, eager: (value) => isOn(String(value.isShowLottery)) },
  goodsRowComponent: { file: () => import('./goods-row/DivGoodsRow.vue'), onTabs: true, heavy: 1 },
  grouponComponent: { file: () => import('./sales/DivGroupon.vue') },
  guesscompetitionComponent: { file: () => import('./guessing/DivGuesscompetition.vue') },
  headdivComponent: { component: DivHead, onTabs: true, takes: ['isStatusBar', 'isBack'] },
  imageComponent: { file: () => import('./image/DivImage.vue') },
  imageListComponent: { component: DivImageList, onTabs: true },
  navButtonComponent: { component: DivNavButton, onTabs: true },
  newPersonComponent: { file: () => import('./new-person/DivNewPerson.vue'), onTabs: true, takes: ['onOpenRulePopup'] },
  noticeComponent: { file: () => import('./notice/DivNotice.vue') },
  searchComponent: { component: DivSearch, onTabs: true, takes: ['isStatusBar', 'isBack'] },
  seckillComponent: { file: () => import('./sales/DivSeckill.vue') },
  shopComponent: { file: () => import('./shop/DivShop.vue') },
  showRedPackage: { file: () => import('./red-pack/ShowRedPackage.vue') },
  swellComponent: { file: () => import('./swell/DivSwell.vue'), takes: ['onSwellInvite'], eager: () => true },
  swiperComponent: { file: () => import('./swiper/DivSwiper.vue'), onTabs: true },
  tiktokLivingComponent: { file: () => import('./live/DivTiktokLiving.vue') },
  titleTextComponent: { file: () => import('./title-text/DivTitleText.vue') },
} satisfies Record<string, Block>

export type BlockName = keyof typeof blocks

type ComponentOf<Entry> = Entry extends { component: infer Own }
  ? Own
  : Entry extends { file: () => Promise<{ default: infer Fetched }> }
    ? Fetched
    : never

/** The value record of a type of block, as its component takes it. Shops have a table of their own. */
export type BlockValue<Name extends keyof Table, Table = typeof blocks> =
  ComponentOf<Table[Name]> extends new (...values: never) => { $props: { value?: infer Value } }
    ? NonNullable<Value>
    : never
