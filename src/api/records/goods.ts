import type { Amount, Id } from './result'

/** What a goods item is estimated to cost this user, and why. */
export interface EstimatedPrice {
  price?: Amount
  originalPrice?: Amount
  estimatedPrice?: Amount
  discountPrice?: Amount
  promotionsDiscountPrice?: Amount
  coupon?: Amount
  totalDiscountPrice?: Amount
}

export interface GoodsSku {
  id: Id
  spuId?: Id
  specInfo?: string
  picUrl?: string
  salesPrice?: Amount
  stock?: number
  specs?: { specId: Id; specValueId: Id; specValueName: string }[]
}

/** A goods item with its variants. */
export interface GoodsSpu {
  id: Id
  name: string
  picUrls?: string[]
  description?: string
  sellPoint?: string
  priceDown?: Amount
  priceUp?: Amount
  estimatedPriceVo?: EstimatedPrice
  skus?: GoodsSku[]
  saleNum?: Amount
  /** 1: sold out. */
  inventoryState?: number | string
  /** 1: sold before it is in stock. */
  isPresale?: number | string
  /** 3 and 5: points goods; 6: gift card. */
  spuType?: number | string
  spuCode?: string
  shopId?: Id
  shopName?: string
  shopCode?: string
  brand?: string
  floor?: string
  categoryId?: Id
  cabinetGroup?: string
  formatType?: number | string
  /** Code of the member level that may buy it. */
  memberLevelLimit?: string
}

export interface GoodsSpec {
  id: Id
  value: string
  leaf: { id: Id; value: string }[]
}

export interface GoodsCategory {
  id: Id
  parentId?: Id
  name: string
  picUrl?: string
  children?: GoodsCategory[]
}

export interface GoodsAppraisal {
  id: Id
  spuId: Id
  nickName?: string
  headimgUrl?: string
  goodsScore?: number
  content?: string
  picUrls?: string[]
  specInfo?: string
  createTime?: string
}
