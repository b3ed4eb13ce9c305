import type { Amount, Id } from './records/result'
import { requestApi } from './request'

/* What pages outside the gift-card area need of it */

/** The number of the user's gift cards. */
export const getPaypayCode = () =>
  requestApi<{ num?: number } | null>('/mallapi/giftCard/rcode', 'get', undefined, { showLoading: false })

/** The settings of the one payment password. */
export interface PaymentPassword {
  /** "0": there is none yet. */
  isActive?: '0' | '1'
  shopId?: Id
  [setting: string]: unknown
}

export const getIsPassword = () =>
  requestApi<PaymentPassword>('/mallapi/paypaymentuserpassword', 'get', undefined, { showLoading: false })

export const passwordCheck = (data: { password?: string } = {}) =>
  requestApi('/mallapi/paypaymentuserpassword/passwordCheck', 'post', data)

export const getRedPackInfo = () =>
  requestApi<{ redPackCardNo?: string; balance?: Amount; [field: string]: unknown } | null>(
    '/mallapi/giftCard/redPack',
    'get',
  )
