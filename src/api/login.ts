import type { UserInfo } from '@/store/user'
import { dataAddSharerUserCode } from '@/utils/sharer'
import { withClickId } from './parts'
import { requestApi } from './request'

/** Every sign-in call returns the user's record; its `register` marks a new user. */
const signIn = (url: string, data: object) =>
  requestApi<UserInfo | null>(url, 'post', dataAddSharerUserCode(data))

export const loginByPhone = (form: { phone: string; code: string; channelId: string }) =>
  signIn('/mallapi/userinfo/phone/login', form)

export const login = (form: { phone: string; password: string; channelId?: string }) =>
  signIn('/mallapi/userinfo/login', form)

/** With the encrypted number of the phone's SIM card. */
export const autologinApi = (data: { encryptedData: string }) =>
  signIn('/mallapi/userinfo/phone/autologin', data)

/** With the number that the chat platform knows, for its programs. */
export const loginByPhoneMa = (data: object) =>
  requestApi<UserInfo | null>(
    '/mallapi/userinfo/ma/phone/login',
    'post',
    withClickId(dataAddSharerUserCode(data)!),
  )

export const loginPhoneCode = (data: object) => signIn('/mallapi/userinfo/ma/phone/code/login', data)

/** Cancels the account permanently. */
export const loginout = (form: { phone: string; code: string }) =>
  requestApi('/mallapi/userinfo/accountCancel', 'post', form)
