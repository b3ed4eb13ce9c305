import type { PayCodeInfo, PaymentPassword, RedPackageInfo } from './records/gift-card'
import { request, requestApi, type RequestOptions } from './request'

/* The payment password, and what it guards at the till */

const PASSWORD = '/mallapi/paypaymentuserpassword'

export const getIsPassword = () => request<PaymentPassword | null>(PASSWORD, 'get')

export const passwordCheck = (data: { password?: string } = {}, options?: RequestOptions) =>
  requestApi(`${PASSWORD}/passwordCheck`, 'post', data, options)

/** Checks the SMS code that allows a new password. */
export const phoneCheck = (data: { phone: string; code: string }) =>
  requestApi(`${PASSWORD}/check`, 'post', data)

export const setPassword = (data: { password: string }) => requestApi(PASSWORD, 'post', data)

export const editPassword = (data: { password: string }) => requestApi(PASSWORD, 'put', data)

/** Switches password-free payment. */
export const openPayment = (data: { password: string; isPasswordless: '0' | '1' }) =>
  requestApi(`${PASSWORD}/confidentiality`, 'post', data)

/** The pay code of all cards; the response also counts them. */
export const getPaypayCode = () => request<PayCodeInfo | null>('/mallapi/giftCard/rcode', 'get')

export const getOnePaypayCode = (cardNo: string) =>
  request<PayCodeInfo | null>('/mallapi/giftCard/rcode', 'get', { cardNo })

/** The balance of the user's red packets. */
export const getRedPackInfo = (options?: RequestOptions) =>
  requestApi<RedPackageInfo | null>('/mallapi/giftCard/redPack', 'get', undefined, options)
