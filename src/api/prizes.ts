import { segment } from './parts'
import type { Id, Records } from './records/result'
import { requestApi } from './request'

/** A prize that a user won in a game. */
export interface UserPrize {
  id: Id
  prizeName?: string
  prizeImg?: string
  /** 3: the mall coupon `prizeValue`; 4: points; 6: the store coupon `couponNo`. */
  prizeType?: number | string
  prizeValue?: Id
  couponNo?: string
  relatedActivityId?: Id
  prizeId?: Id
  [field: string]: unknown
}

/** Claims a prize. */
export const getPrize = (id: Id) => requestApi(`/mallmarket/actuserprize/getPrize/${segment(id)}`, 'put')

export const myPrizeApi = (query: { actType: Id; actId?: Id; current: number; size: number }) =>
  requestApi<Records<UserPrize>>('/mallmarket/actuserprize/myPrize', 'get', query, { showLoading: false })

/** The code that a prize is handed out for, with time and place. */
export const qrcodeApi = (query: { couponNo: string }) =>
  requestApi<{ qrcode: string; [field: string]: unknown }>('/mallmarket/water/qrcode', 'get', query, {
    showLoading: false,
  })
