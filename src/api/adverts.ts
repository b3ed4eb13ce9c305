import { advertCall } from './first-calls'
import type { CouponInfo } from './records/coupon'
import type { MixedFeedItem } from './records/feed'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id } from './records/result'
import { request, requestApi } from './request'

/** An advert that an operator placed in the app; `linkUrl` is a designer link. */
export interface Advert {
  imgUrl?: string
  linkUrl?: string
  /**
   * For the open-screen advert: its background, its length in seconds, and how many times in how many hours it may
   * show.
   */
  bgColor?: string
  showMinutes?: number | string
  intervalNumber?: number | string
  intervalTime?: number | string
  /** The title of a share card. */
  name?: string
  /** 1 a picture; 2 and 3 the background of the flash-sale or bargain goods below. */
  type?: number | string
  seckillInfos?: { id?: Id; picUrl?: string; seckillPrice?: Amount; originalPrice?: Amount }[] | null
  bargainInfos?: { id?: Id; picUrl?: string; needPeopleNum?: Amount }[] | null
  [field: string]: unknown
}

export type Placement =
  | 'OPEN_ADV'
  | 'PAY_PAGE'
  | 'GIFT_PAGE'
  | 'GIFT_CARD'
  | 'GIFT_UNCLAIMED'
  | 'GIFTCODE_PAY_SUCCESS'
  | 'QRCODE_PAY_SUCCESS'
  | 'MEMBER_ACTIVITY'
  | 'INTEGRAL_SHOP'
  | 'USER_POINT'
  | 'SECKILL_LIST'
  | 'GOODS_RANK'
  | 'MY_COUPON'
  | 'WALLET_PAGES'
  | 'WALLET_SUCCESS'
  | 'WECHAT_MOMENTS'
  | 'SHARE_SIGNRECORD_INFO'
  | 'USER_CENTER'
  | 'SHARE_USER_CENTER'

/** The advert of a placement. The call is quiet, since a missing advert needs no dialog. */
export const advertisementinfo = (query: { bigClass: Placement }) =>
  request<Advert | null>(...advertCall(query), { quiet: true })

/** The red-packet advert of the goods page. */
export const advertisementNewYear = (query: { bigClass: 'NEW_YEAR' }) =>
  request<Advert | null>('/mallapi/advertisementinfo/actpop', 'get', query, { quiet: true })

/** The QR code of the members' WeChat group. */
export const wkCode = () =>
  requestApi<Advert>('/mallapi/advertisementinfo/detail/', 'get', { bigClass: 'WK_QRCODE' })

const list = (query: object) => requestApi<Advert[]>('/mallapi/advertisementinfo/list/', 'get', query)

export const getAdvers = (query: { bigClass: string }) => list(query)
/** The adverts of the personal tab. */
export const listMineimg = () => list({ bigClass: 'USER_CENTER' })
/** The adverts of the daily sign-in. */
export const listScoreimg = () => list({ bigClass: 'USER_SCORE' })
/** The adverts of the car parks. */
export const parklist = (query?: object) => list({ bigClass: 'park', ...query })

/** The offer for a customer who returns after a long time. */
export interface ReturnVisit {
  /** The title picture of the coupons, and the page's colour. */
  couponStyle?: string[]
  couponInfos?: CouponInfo[]
  productSuggestVos?: MixedFeedItem[]
  pointBalance?: number | string
  pointGoodsSpu?: GoodsSpu[]
}

export const backflow = () => request<ReturnVisit | null>('/mallapi/backflow', 'get')
