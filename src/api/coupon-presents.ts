import { getUserInfo } from '@/store/user'
import type { Amount, Id, Records } from './records/result'
import type { PresentBill } from './records/store-coupon'
import { requestApi } from './request'

const post = <Data = unknown>(method: string, data: object = {}) =>
  requestApi<Data>(`/vrm-accnt-api/rest?method=vrm.coupon.${method}`, 'post', {
    custId: getUserInfo()?.erpCid ?? undefined,
    ...data,
  })

export interface NewPresent {
  presentMode: string
  presentDesc: string
  details: { accntNo: string }[]
}

/** Store coupons given to friends. The caller's fields replace the defaults. */
export const couponPresentApi = {
  /** Responds with the new bill's id. */
  createpresentbill: (data: NewPresent) =>
    post<Id | null>('createpresentbill', {
      channel: 'QINGHE',
      entId: '0',
      presentNickName: getUserInfo()?.nickName,
      presentHeadUrl: getUserInfo()?.headimgUrl,
      ...data,
    }),

  getpresentorder: (data: { id: Id; custId?: '' }) => post<PresentBill | null>('getpresentorder', data),

  /** `status` is a filter code here, not the state of a bill. */
  getpresentpage: (data: { pageNo: number; status: string }) =>
    post<Records<PresentBill> | null>('getpresentpage', { pageSize: 10, ...data }),

  receivepresentcoupon: (data: { orderId: Id }) =>
    post('receivepresentcoupon', {
      channel: 'QINGHE',
      headUrl: getUserInfo()?.headimgUrl,
      nickName: getUserInfo()?.nickName,
      ...data,
    }),

  cancelpresentbill: (data: { id: Id } | { accntNo: string }) => post('cancelpresentbill', data),

  /** How many notices about given coupons are unread. */
  getpresentnoticeqty: () => post<Amount | null>('getpresentnoticeqty'),
  readpresentnotice: () => post('readpresentnotice'),
}
