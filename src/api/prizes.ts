import { segment } from './parts'
import type { Id, Records } from './records/result'
import type { Redemption, WaterPrize } from './records/water-tree'
import { request, requestApi, type RequestOptions } from './request'

export type { WaterPrize }

/** A prize that a user won in a game. */
export interface UserPrize {
  id: Id
  /** The activity that paid it out. */
  actId?: Id
  prizeName?: string
  prizeImg?: string
  /**
   * 1 goods, 2 a draw of `relatedActivityId` or a blind box, 3 the mall coupon `prizeValue`, 4 points, 6 the store
   * coupon `couponNo`, 7 a gift card.
   */
  prizeType?: number | string
  prizeValue?: Id
  couponNo?: string
  relatedActivityId?: Id
  prizeId?: Id
  /** "1": claimed. */
  status?: number | string
  /** "1": the store coupon has been used. */
  writeOffStatus?: number | string
  /** Opened in place of the store coupon. */
  jumpLink?: string
  /** The blind box, and what was in it once it is open. */
  waterPrizeId?: Id
  blindBox?: WaterPrize | null
  waterPrize?: WaterPrize | null
  source?: string
  drawTime?: string
  /** The game, and its activity. */
  actTypeDesc?: string
  prizeSource?: string
}

/** Claims a prize. */
export const getPrize = (id: Id) => requestApi(`/mallmarket/actuserprize/getPrize/${segment(id)}`, 'put')

export const myPrizeApi = (
  query: { actType: Id; actId?: Id; current: number; size: number },
  options?: RequestOptions,
) => request<Records<UserPrize>>('/mallmarket/actuserprize/myPrize', 'get', query, options)

export interface WriteOffCode extends Redemption {
  /** What the QR code says. */
  qrcode?: string
}

/** The code that a prize is handed out for, with time and place. */
export const qrcodeApi = (query: { couponNo: string }) =>
  request<WriteOffCode>('/mallmarket/water/qrcode', 'get', query)
