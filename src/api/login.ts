import { dataAddSharerUserCode } from '@/store/sharer'
import type { UserInfo } from '@/store/user'
import { asksForLogin } from './errors'
import { withClickId } from './parts'
import { request, requestApi, unwrap } from './request'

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

/** Kept for a build as a WeChat mini program: signs in with the phone number that WeChat knows. */
export const loginByPhoneMa = (data: object) =>
  requestApi<UserInfo | null>(
    '/mallapi/userinfo/ma/phone/login',
    'post',
    withClickId(dataAddSharerUserCode(data)!),
  )

/** Kept for a build as a WeChat mini program: signs in with a code from a text message. */
export const loginPhoneCode = (data: object) => signIn('/mallapi/userinfo/ma/phone/code/login', data)

/** Cancels the account permanently. */
export const loginout = (form: { phone: string; code: string }) =>
  requestApi('/mallapi/userinfo/accountCancel', 'post', form)

/**
 * Whether the account still exists, when the response to its cancellation was lost. Undefined if the server asks for a
 * sign-in: the account may be gone, or the token has only expired.
 */
export async function hasAccount() {
  try {
    const user = await unwrap(
      request<UserInfo | null>('/mallapi/userinfo', 'get', undefined, { endsSession: true }),
    )
    return Boolean(user?.id)
  } catch (error) {
    if (asksForLogin(error)) return undefined
    throw error
  }
}
