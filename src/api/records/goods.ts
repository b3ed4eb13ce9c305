import type { CouponInfo } from './coupon'
import type { Amount, Id } from './result'

/** Codes and switches come as numbers or as the same digits in a text. */
type Code = number | string

/** The coupon that an estimate counts. */
export interface EstimatedCoupon {
  couponId?: Id
  /** The viewer's own copy. Without one, buying at the estimate receives the coupon first. */
  couponUserId?: Id | null
  name?: string
  showMsg?: string
  /** The selection reaches the coupon's threshold. */
  isFullPremiseAmount?: boolean | Code
}

/** What a goods item is estimated to cost this user, and why. */
export interface EstimatedPrice {
  price?: Amount
  originalPrice?: Amount
  estimatedPrice?: Amount
  discountPrice?: Amount
  promotionsDiscountPrice?: Amount
  coupon?: Amount
  totalDiscountPrice?: Amount
  showDiscount?: Code
  apiCouponNameIdVO?: EstimatedCoupon | null
  /** In the cart: how many units were priced. */
  quantity?: number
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
  skuCode?: string
  stock?: number
  /** 0 or missing: one unit. */
  minBuyNum?: number
  /** "0": switched off. */
  enable?: Code
  goodsPoints?: Amount
  rebateAmount?: Amount
  estimatedPriceVo?: EstimatedPrice
  specs?: { specId: Id; specValueId: Id; specValueName: string }[]
  /** What sharers of the goods sold, got back and earned. */
  distributionSaleNum?: number
  distributionRefundNum?: number
  distributionCommissionNum?: Amount
  rebateType?: string
}

/** A goods item that is offered as an alternative to another. */
export interface SimilarSpu {
  spuId: Id
  name?: string
  picUrl?: string
  price?: Amount
}

/** Labels with their values, in the order in which they are shown. */
type Parameters = Record<string, string | number>

export interface Specification {
  brandInfo?: Parameters | null
  /** Each record maps the name of a group to its parameters. */
  goodsParams?: Record<string, Parameters | null>[] | null
}

/** A goods item with its variants. */
export interface GoodsSpu {
  id: Id
  name: string
  picUrls?: string[]
  /** The background of its card in a carousel. */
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
  /** See `SpuType`. */
  spuType?: number | string
  goodsPoints?: Amount
  /** "diy": the entry to the cards that users design themselves. */
  spuCode?: string
  /** Of a gift card: 1 physical, 2 electronic. */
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
  /** `type` 2: sent free of charge. */
  freightTemplat?: { type?: Code } | null
  /** The state of the pre-sale. */
  presaleState?: string
  /** What a user earns by sharing it. */
  rebateAmount?: Amount
  /** One line of an article that praises it. */
  articleExtension?: string

  sharePic?: string
  /** The shop's banner on a flash sale. */
  storeBgImgUrl?: string
  videoAddress?: string
  isAutoPlay?: Code
  /** Only 0 starts the video with sound. */
  isMute?: Code
  /** Pictures laid over the top of the gallery. */
  groupMarkUrl?: string[] | null
  /** Avatars of recent buyers. */
  avatarUrl?: string[] | null

  /** "0": the first SKU is the only one; "1": the buyer chooses from the specification tree. */
  specType?: Code
  /** Includes the goods itself. */
  similarSpuList?: SimilarSpu[] | null
  categorySecond?: Id
  categoryThird?: Id
  /** The names of the three levels, joined by "/". */
  categoryName?: string
  /** The scene of its recommendations. */
  sceneId?: string
  /** Its place in the sales ranking of its category. */
  rankNum?: Amount

  priceOriginal?: Amount
  /** For points goods: the points before the reduction, and the amount in yuan that is shown beside them. */
  priceOriginalPoints?: Amount
  provisionedPrice?: Amount
  goodsPointsDown?: Amount
  goodsPointsUp?: Amount
  /** 0 hides the reductions. */
  showDiscount?: Code
  /** Only when there is no SKU list. */
  stock?: number
  /** It is on sale when both are "1". */
  shelf?: Code
  verifyStatus?: Code
  /** The viewer's member level may buy it. */
  isCanBuy?: boolean | Code
  isShowShoppingCart?: Code
  /** "1": announced, not on sale yet; "2": a pre-sale is running. */
  presaleType?: Code
  goodsSpuInfoVo?: { presaleStartTime?: string; presaleEndTime?: string } | null
  newCustomerGoods?: { newPersonPrice?: Amount; buyLimit?: Amount } | null
  /** "1": the viewer earns by sharing. */
  isDistributionUser?: Code

  /** One digit for each allowed mode: 0 express, 1 pick-up, 2 same-city. */
  distributionMode?: string
  deliveryPlace?: { place?: string } | null
  freightMsg?: string

  pointsGiveSwitch?: Code
  pointsGiveNum?: Amount
  pointsDeductSwitch?: Code
  /** What one point pays, and the largest share of the price that points may pay, in percent. */
  pointsDeductAmount?: Amount
  pointsDeductScale?: Amount
  promotionsInfoSwitch?: Code
  /** `discount` is the price in tenths of the full one. */
  promotionsInfos?: { discount?: Amount }[] | null
  freeFreightSwitch?: Code
  freeFreightMessage?: string
  listCouponInfo?: CouponInfo[] | null
  shopActAdverts?: { imgUrl?: string; linkUrl?: string }[] | null

  /** The viewer's favourite and arrival-reminder records. */
  collectId?: Id | null
  registerCollectId?: Id | null

  specificationVo?: Specification | null
  brandAuthImg?: string
  serviceConfig?: { name?: string; content?: string }[] | null
}

export const SpuType = { PointsGoods: 3, PointsCoupon: 5, GiftCard: 6 } as const

type Kind = Pick<GoodsSpu, 'spuType'>
export const isPointsCoupon = ({ spuType }: Kind) => Number(spuType) === SpuType.PointsCoupon
/** Points are what some goods cost instead of money. */
export const isPointsGoods = (goods: Kind) =>
  Number(goods.spuType) === SpuType.PointsGoods || isPointsCoupon(goods)
export const isGiftCard = ({ spuType }: Kind) => Number(spuType) === SpuType.GiftCard

const ELECTRONIC = 2
/** Electronic cards are not delivered. */
export const isElectronic = ({ productType }: { productType?: Code | null }) =>
  Number(productType) === ELECTRONIC

/** A place in the sales ranking. */
export interface RankedGoods extends GoodsSpu {
  spuId?: Id
  /** For how many days the first one has been first. */
  topDays?: number | string
  saleNumStr?: string
}

export interface GoodsSpec {
  id: Id
  value: string
  leaf: { id: Id; value: string }[]
  /** The id of the chosen value. The app sets it; empty for none. */
  checked?: Id
}

/** A service guarantee. */
export interface GoodsEnsure {
  id?: Id
  name: string
  detail?: string
}

export interface GoodsCategory {
  id: Id
  parentId?: Id
  name: string
  picUrl?: string
  children?: GoodsCategory[] | null
  /** A designer's link. */
  page?: string
  /** The type of a section: "1" a grid of categories, "2" a grid of links, "3" a banner. */
  type?: Code
  /** "2": a section of brands. */
  categoryType?: Code
  /** The level of the category that an entry stands for, from "1" to "5". */
  hierarchy?: Code
  shopBrandCategoryId?: Id
  shopBrandId?: Id
}

export interface GoodsAppraisal {
  id: Id
  spuId: Id
  nickName?: string
  headimgUrl?: string
  /** The author's: "101", "102", "103" or "108". */
  memberLevel?: Code
  goodsScore?: number
  content?: string
  picUrls?: string[]
  specInfo?: string
  createTime?: string
  orderId?: Id
  orderItemId?: Id
  userId?: Id
  sellerReply?: string
  replyTime?: string
  /** Its follow-ups; lists show the first. */
  listGoodsAppraises?: GoodsAppraisal[] | null
  orderItem?: { id?: Id; picUrl?: string; spuName?: string } | null
}
