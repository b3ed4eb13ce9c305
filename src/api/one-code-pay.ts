import { request } from './request'

/* One-code pay: a bank card that is bound to the member code */

export interface SignState {
  /** "1" signed, "-1" not signed. */
  signStatus?: string | number
  bankName?: string
  bankCardNo?: string | number
}

export const querySign = () => request<SignState | null>('/mallapi/unionpay/querySign', 'get')

export interface UnionPayDevice {
  deviceName: string
  /** 2 on iOS, else 1. */
  deviceSystem: 1 | 2
  deviceID: string
  deviceType: 1
}

/** Responds with the URL of the bank's page for managing the bound card. */
export const cardManage = (device: UnionPayDevice) =>
  request<string | null>('/mallapi/unionpay/cardManage', 'post', device, { showLoading: true })
