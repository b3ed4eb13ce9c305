import type { Amount, Id } from './records/result'
import { requestApi } from './request'

/* Tills in the stores. A member scans a till's code to sign in there. */

/** What the till's code contains. The app passes it on unchanged. */
export interface Terminal {
  authKey?: string
  buildCode?: string
  entId?: string
  manaUnit?: string
  termNo?: string
}

/** Agrees to what the till asks for. */
export const authQrCode = (data: Terminal & { mobile: string }) =>
  requestApi('/vrm-customer-admin/cfpos/authQrCode', 'post', data)

/** Signs the member in at the till. */
export const posLogin = (data: Terminal & { custId: Id }) =>
  requestApi('/vrm-customer-admin/cfpos/custQrCode', 'post', data)

/** What of a member's benefits is about to expire. */
export interface Expiring {
  couponExpiring?: Amount
  grade?: { pointExpire?: Amount } | null
}

export const authInfo = (data: { authKey?: Id } = {}) =>
  requestApi<Expiring | null>('/vrm-customer-api/rest?method=vrm.customer.auth', 'post', {
    channel: 'WECHAT',
    authType: 'C',
    ...data,
    fields: 'accnt,grade',
  })

/** Kept for showing the grade by itself; today it comes with `authInfo`. */
export const custgrade = (data: object = {}) =>
  requestApi('/vrm-customer-api/rest?method=vrm.customer.custgrade', 'post', data)
