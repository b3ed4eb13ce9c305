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
  apiCouponNameIdVO?: { name?: string }
}

/** What operators mark a goods item with in lists. */
export interface GoodsMarks {
  /** Pictures for the corner of the goods' own picture. */
  angleMarkUrl?: string[] | null
  activityName?: string[] | null
  couponInfoName?: string[] | null
  spuParametersList?: { paremeterValue?: string; optionValue?: string }[] | null
}

export interface GoodsSku {
  id: Id
  spuId?: Id
  specInfo?: string
  picUrl?: string
  salesPrice?: Amount
  stock?: number
  specs?: { specId: Id; specValueId: Id; specValueName: string }[]
  /** What sharers of the goods sold, got back and earned. */
  distributionSaleNum?: number
  distributionRefundNum?: number
  distributionCommissionNum?: Amount
  rebateType?: string
}

/** A goods item with its variants. */
export interface GoodsSpu {
  id: Id
  name: string
  picUrls?: string[]
  /** The ground of its card in a carousel. */
  pic?: string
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
  goodsPoints?: Amount
  /** "diy": the entry to the cards that users design themselves. */
  spuCode?: string
  /** Which of those cards. */
  productType?: number | string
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
  goodsMarkInfoVo?: GoodsMarks | null
  /** `type` "2": sent free of charge. */
  freightTemplat?: { type?: string } | null
  /** How a sale before the stock arrives stands. */
  presaleState?: string
  /** What a user earns by sharing it. */
  rebateAmount?: Amount
  /** One line of an article that praises it. */
  articleExtension?: string
}

/** A place in the sales ranking. */
export interface RankedGoods extends GoodsSpu {
  spuId?: Id
  /** Days that the first one has been first. */
  topDays?: number | string
  saleNumStr?: string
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
