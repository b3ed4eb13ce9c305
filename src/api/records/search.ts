import type { GoodsSpu } from './goods'
import type { Amount, Id } from './result'

type List<Entry> = Entry[] | null

export interface Suggestions {
  suggestions?: List<{ suggestion: string }>
  shopList?: List<{ id: Id; name: string }>
  pageDeviseList?: List<{ id: Id; pageName: string }>
  /** `url` is a page's path without its leading slash, or "CustomerService". */
  searchNavigationList?: List<{ words: string; url?: string }>
  request_id?: string
}

/** What narrows a goods list. */
export interface GoodsFilters {
  name: string
  shopId: Id
  couponId: Id
  couponUserId?: Id
  categoryFirst?: Id
  categorySecond?: Id
  categoryThird?: Id
  categoryFourth?: Id
  categoryFifth?: Id
  categoryShopFirst?: Id
  categoryShopSecond?: Id
  shopBrandId?: Id
  brandCategoryShopFirst: Id
  brandCategoryShopSecond: Id
  goodsCategoryParameterOptionId?: Id
  searchType?: string
  keyWord?: string
  /** "0": only goods in stock. */
  inventoryState?: '0'
}

export interface SearchQuery extends GoodsFilters {
  /** The number of results to skip, and how many to send. */
  start: number
  hit: number
  ascs?: string
  descs?: string
  'sortList[0].columns'?: string
  /** 1 ascending, "0" descending. */
  'sortList[0].sortType'?: 1 | '0'
}

/** An option of a category's parameter, or a category of a shop's brand. */
export interface SearchChip {
  id: Id
  name: string
  picUrl?: string
  /** The level of a brand category: "1" or "2". */
  level?: string | number
}

export interface FoundShop {
  shopId: Id
  name?: string
  imgUrl?: string
  collectCount?: Amount
  selfSupport?: string | number
}

export interface ShopBanner {
  id?: Id
  name?: string
  imgUrl?: string
  linkUrl?: string
}

export interface SearchResult {
  items?: List<{ goodsInfo?: GoodsSpu | null }>
  recommendItems?: List<{ goodsInfo?: GoodsSpu | null }>
  /** A line above the results, and one below them. */
  tip?: string
  resultTip?: string
  /** 1: the result tip offers to send feedback. */
  needFeedback?: number
  shopInfoList?: List<FoundShop>
  shopAdvertsList?: List<ShopBanner>
  brandCategoryShopList?: List<SearchChip>
  options?: List<SearchChip>
  searchNavigationList?: List<{ name?: string; imageUrl?: string; url?: string }>
  otherShopInfos?: List<{ id?: Id; name?: string; title?: string; goodsList?: GoodsSpu[] }>
}
