import { segment } from './parts'
import type { Id, Records } from './records/result'
import { requestApi } from './request'

/** A prize that a user won in a game. */
export interface UserPrize {
  id: Id
  prizeName?: string
  [field: string]: unknown
}

/** Claims a prize. */
export const getPrize = (id: Id) =>
  requestApi({ url: `/mallmarket/actuserprize/getPrize/${segment(id)}`, method: 'put' })

export const myPrizeApi = (query: { actType: Id; actId?: Id; current: number; size: number }) =>
  requestApi<Records<UserPrize>>({
    url: '/mallmarket/actuserprize/myPrize',
    data: query,
    showLoading: false,
  })

/** The code that a prize is handed out for, with time and place. */
export const qrcodeApi = (query: { couponNo: string }) =>
  requestApi<{ qrcode: string; [field: string]: unknown }>({
    url: '/mallmarket/water/qrcode',
    data: query,
    showLoading: false,
  })
