import { dataAddSharerUserCode } from '@/store/sharer'
import { getUserInfo, updateUser, type Certification, type UserInfo } from '@/store/user'
import { succeeded } from './parts'
import type { Id } from './records/result'
import { request, requestApi, unwrap, type RequestOptions } from './request'

/** The signed-in user's record, with a fresh token. It is stored too, as it may have changed on another phone. */
export async function userInfoGet(options?: RequestOptions) {
  const response = await request<UserInfo>('/mallapi/userinfo', 'get', undefined, options)
  if (!succeeded(response)) return response
  const user = response.data ?? {}
  const { id, phone, nickName, headimgUrl, pointsCurrent, couponNum } = user
  const { erpCid, erpCardno, erpCustType, erpCustTypename } = user
  // With an older card that is joined to the account, its member id may come too.
  const member = erpCid && { erpCid, erpCardno }
  const level = erpCustType && { erpCustType, erpCustTypename }
  updateUser({ id, phone, nickName, headimgUrl, pointsCurrent, couponNum, ...member, ...level })
  return response
}

/** The user's current phone number, read anew: the stored one may belong to somebody else by now. */
export async function currentPhone() {
  await unwrap(userInfoGet())
  return getUserInfo()?.phone
}

export type Profile = Pick<UserInfo, 'id' | 'nickName' | 'sex' | 'headimgUrl' | 'idCardNo' | 'birthday'>
export const userInfoUpdate = (profile: Profile) => requestApi('/mallapi/userinfo', 'put', profile)

/** Kept for a build as a WeChat mini program: stores what WeChat's profile prompt returned. */
export const userInfoUpdateByMa = (detail: object) =>
  requestApi<UserInfo>('/mallapi/userinfo/ma', 'put', detail, { quiet: true })

export const updateUserPhone = (data: { phone: string; code: string }) =>
  requestApi('/mallapi/userinfo/phone', 'post', data)

/** Binds a legal name and ID number to the account. The response's `ok` says whether they were accepted. */
export const usercertified = (form: Certification & { phone: string; code: string }) =>
  requestApi('/mallapi/usercertified', 'post', form)

export interface PhoneCodeQuery {
  phone: string
  /** "1" sign-in, cancellation, real name and wallet; "2" registration and phone change; "4" password. */
  type: '1' | '2' | '4'
  codeSize?: string
}

/** Sends an SMS code; code "0" means that it went out. */
export const getPhoneCode = (query: PhoneCodeQuery) =>
  requestApi<{ message_task_id?: string } | null>('/mallapi/phone/code', 'get', query)

export const register = (form: { phone: string; code: string; password: string; channelId?: string }) =>
  requestApi('/mallapi/userinfo/register', 'post', dataAddSharerUserCode(form))

/** Returns a fresh guest's record, whose token replaces the user's. */
export const logout = () =>
  requestApi<UserInfo>('/mallapi/userinfo/logout', 'post', undefined, { endsSession: true })

/** Binds the user's WeChat identity to their member account. */
export const erpOpenIdBind = (query?: { channelId: string }) =>
  requestApi('/mallapi/userinfo/ma/erpOpenIdBind', 'get', query)

export interface MemberCard {
  qrcode?: string
  barcode?: string
  /** The member level's code. */
  cust_type?: string | number
}

/** The member's cards, as a JSON text holding `vipCardMessageList`. */
export const getCardList = () => request<string>('/mallapi/userinfo/getCardList', 'get')

export interface NewCustomerGift {
  id: Id
  [field: string]: unknown
}

export const getGiftList = (query: { sceneCode?: string; eventType: 'REGISTER' }) =>
  request<NewCustomerGift[]>('/mallapi/userinfo/getGiftList', 'get', query)

export interface PlatformSettings {
  platWxCustomerUrl?: string
  /** Days for which an order waits at its pickup point. */
  selfLimitDay?: number | string
  liveingRoomIds?: string
}

/** Despite its name, the platform's settings. */
export const getLivingTag = () => request<PlatformSettings>('/mallapi/wxuser/config', 'get', {})
