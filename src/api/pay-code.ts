import type { Amount, Id } from './records/result'
import { requestApi } from './request'

/* What pages outside the gift-card area need of it */

/** The number of the user's gift cards. */
export const getPaypayCode = () =>
  requestApi<{ num?: number } | null>({ url: '/mallapi/giftCard/rcode', showLoading: false })

/** The settings of the one payment password. */
export interface PaymentPassword {
  /** "0": there is none yet. */
  isActive?: '0' | '1'
  shopId?: Id
  [setting: string]: unknown
}

export const getIsPassword = () =>
  requestApi<PaymentPassword>({ url: '/mallapi/paypaymentuserpassword', showLoading: false })

export const passwordCheck = (data: { password?: string } = {}) =>
  requestApi({ url: '/mallapi/paypaymentuserpassword/passwordCheck', method: 'post', data })

export const getRedPackInfo = () =>
  requestApi<{ redPackCardNo?: string; balance?: Amount; [field: string]: unknown } | null>({
    url: '/mallapi/giftCard/redPack',
  })
