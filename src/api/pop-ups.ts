import type { RainInfo } from './rain'
import type { Amount, Id } from './records/result'
import { requestApi } from './request'

/* What the pop-ups of designed pages offer */

export interface NewCustomerPop {
  id: Id
  name?: string
  /** 1: the goods below; 2: the lottery `actId`. */
  activityType?: number | string
  actId?: Id
  backdropPicUrl?: string
  bottomButtonPicUrl?: string
  /** The button's link: the first that is set. */
  skipMicropage?: string
  skipApplet?: string
  newCustomerGoodsList?: NewCustomerGoods[]
}

export interface NewCustomerGoods {
  id: Id
  spuId: Id
  skuId: Id
  picUrl?: string
  stock?: number | string
  newPersonPrice?: Amount
  priceOriginal?: Amount
}

/** Counts a tap in the new-customer dialog. */
export const getClickNum = (data: { newCustomerId: Id; isClickGoods?: '1'; isClickButton?: '1' }) =>
  requestApi('/mallmarket/newcustomeruser/add', 'post', data)

export const getNewcustomerPop = (query: { id?: Id }) =>
  requestApi<NewCustomerPop | null>('/mallmarket/newcustomer/pop', 'get', query)

/** New coupons that are not used yet; designed pages ask with the type 1, the member code with 2. */
export const getCouponnum = (query: { type: 1 | 2 }) =>
  requestApi<number | null>('/mallapi/userinfo/couponNum', 'get', query)

/** `isShow` 1: the user has just become an affiliate. */
export const distributionUserInitialLogin = () =>
  requestApi<{ isShow?: number | string } | null>(
    '/mallapi/distributionuser/distributionUserInitialLogin',
    'get',
  )

export interface RainPop {
  /** The user may play now. */
  isPop?: boolean
  dayDrawNum?: number
  drawPeopleNum?: number
  redPacketRainInfo?: RainInfo
}

/** The red-packet rain, and whether the user can play it now. */
export const getHomePop = () => requestApi<RainPop | null>('/mallmarket/redpacketrain/game/pop', 'get')
