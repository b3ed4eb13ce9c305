import { dataAddSharerUserCode } from '@/store/sharer'
import { segment } from './parts'
import type { DeliveryRequest } from './records/checkout'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id, Records } from './records/result'
import { request, requestApi } from './request'

/* Card faces of the user's own design, and the gift orders that carry them */

const FACES = '/mallapi/cardFaceDiy'

/** 1: a physical card, 2: an electronic gift. */
export type CardType = 1 | 2

interface FacePage {
  current: number
  pageSize: number
}

/** A ready-made face, or a background to decorate. */
export interface CardFaceInfo {
  id: Id
  cardImg?: string
  /** 1: the user has saved it. */
  collected?: Amount | boolean | null
}

export interface ThemeCategory {
  id: Id
  categoryName?: string
}

/** The ready-made faces, all or those of a category. */
export const getDiyThemeBg = (query?: { categoryId?: Id }) =>
  requestApi<{ cardFaceList?: CardFaceInfo[] | null; categoryList?: ThemeCategory[] | null } | null>(
    `${FACES}/face-info`,
    'get',
    query,
  )

/** The backgrounds to decorate. */
export const getDiyBg = () => requestApi<CardFaceInfo[] | null>(`${FACES}/face-info/diy`, 'get')

/** A sticker has a picture, a font a name and a file. */
export interface CardPaster {
  cardPasterImg?: string
  name?: string
  fontUrl?: string
}

export interface PasterCategory {
  categoryName?: string
  pasterList?: CardPaster[] | null
}

/** 0: stickers, 1: lettering, 2: fonts. */
export type PasterType = 0 | 1 | 2

export const getDiyCardPaster = (pasterType: PasterType) =>
  requestApi<PasterCategory[] | null>(`${FACES}/card-paster`, 'get', { pasterType })

/** Saves a face; `content` is its picture's URL, `cardFaceId` the face that it was made from. */
export const getDiyCollectCard = (face: { content: string; cardType: CardType; cardFaceId?: Id }) =>
  requestApi(`${FACES}/collect`, 'post', face)

export interface CollectedCardFace {
  id: Id
  /** The picture's URL. */
  content?: string
  cardType?: Amount
}

export const getCollectList = (query: FacePage & { cardType: CardType }) =>
  requestApi<Records<CollectedCardFace> | null>(`${FACES}/collect-list`, 'get', query)

/** Removes a saved face. */
export const cancel = (id: Id) => requestApi(`${FACES}/cancel-collect/${segment(id)}`, 'delete')

/** One of the gifts that an electronic card can carry. */
export interface DiyGiftGoods {
  id: Id
  spuId: Id
  skuId: Id
  name?: string
  picUrl?: string
  salePrice?: Amount
}

export const getDiyList = (query: FacePage) =>
  requestApi<DiyGiftGoods[] | null>(`${FACES}/diy-list`, 'get', query)

/** The gift of a paid order. */
export interface DiyGiftInfo {
  /** The transfer behind the link that is shared. */
  transferId?: Id
  cardInfos?: { name?: string; quantity?: Amount; salePrice?: Amount; imgUrl?: string }[] | null
  cardDiyUrl?: string
  wishWord?: string
  /** "0": for one friend, "1": for the luck of a group. */
  cardSendType?: Amount
  /** "0" until the payment is confirmed. */
  isPay?: Amount
}

export const getGiftCardInfo = (orderNo: Id) =>
  requestApi<DiyGiftInfo | null>(`/mallapi/orderinfo/getGiftCardInfo/${segment(orderNo)}`, 'get')

/* An order with a face of the buyer's own, which has other fields than that of goods. */

export interface CardOrderLine {
  spuId: Id
  skuId: Id
  quantity: number
}

/** An order as `priceCards` prices it. */
export interface CardOrderRequest extends DeliveryRequest {
  orderType: 7
  singleSpuList: CardOrderLine[]
  /** The face's picture. */
  diyCardUrl: string
  /** In a pricing the value of one physical card, in a submit the order's total. */
  diyCardPrice?: Amount
  /** As in `OrderRequest`. */
  paymentPursePrice?: Amount
}

export interface CardOrderSubmit extends CardOrderRequest {
  /** That of the pricing. */
  orderKey: string
  /** For a gift: its words, and 1 when it is for a group. */
  wishWord?: string
  cardSendType?: number
}

export interface CardPreOrderLine extends Pick<GoodsSpu, 'distributionMode' | 'productType' | 'shopId'> {
  spuId?: Id
  spuName?: string
  logo?: string
  originalPrice?: Amount
  quantity?: Amount
  freight?: Amount
}

export interface CardPreOrder {
  /** Names this pricing; the submit places exactly what was priced under it. */
  orderKey: string
  totalPrice: Amount
  /** The fee for making physical cards. */
  workCostPrice?: Amount
  /** "1": the buyer must pass real-name authentication first. */
  needUserCertified?: Amount
  userCertifiedPrompt?: string
  availableSpuVos?: CardPreOrderLine[] | null
}

/** Prices such an order. `getOrderGenerate` prices all others, and `orderSub` places both kinds. */
export const priceCards = (order: CardOrderRequest) =>
  request<CardPreOrder | null>('/mallapi/orderinfo/orderGenerate', 'post', dataAddSharerUserCode(order))
