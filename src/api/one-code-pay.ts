import { getDeviceId } from '@/platform/device-id'
import { getDevice, system } from '@/platform/system'
import { request, requestApi } from './request'

/* One-code pay: a bank card that is bound to the member code */

export interface SignState {
  /** "1" signed, "-1" not signed. */
  signStatus?: string | number
  bankName?: string
  bankCardNo?: string | number
}

/** The bank card that is bound to the member code, if there is one. */
export const querySign = () => request<SignState | null>('/mallapi/unionpay/querySign', 'get')

/** This phone, as the bank wants it described. */
export const unionPayDevice = () => ({
  deviceName: getDevice().model,
  deviceSystem: system.platform === 'ios' ? 2 : 1,
  deviceID: getDeviceId(),
  deviceType: 1,
})

/** Responds with the URL of the bank's page for managing the bound card. */
export const cardManage = (device: ReturnType<typeof unionPayDevice>) =>
  requestApi<string | null>('/mallapi/unionpay/cardManage', 'post', device)

/** Takes the member's legal name and ID number. Responds with the URL of the bank's sign-up page. */
export const identity = (form: ReturnType<typeof unionPayDevice> & { username: string; cardID: string }) =>
  requestApi<string | null>('/mallapi/unionpay/identity', 'post', { ...form, userName: form.username })
