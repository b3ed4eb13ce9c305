import { readStorage, writeStorage, removeStorage } from '@/platform/storage'

export interface Certification {
  country?: string
  cardType?: string
  name?: string
  idCardNo?: string
  phone?: string
}

/** The signed-in user, in the backend's field names. Identifiers are text or number, as they come. */
export interface UserInfo {
  /** Empty for a guest. */
  id?: string | number | null
  /** Member id in the stores' own system: above 0 for a member. */
  erpCid?: string | number | null
  erpCardno?: string
  /** Member level: code and name. */
  erpCustType?: string | number
  erpCustTypename?: string
  userGrade?: string | number
  phone?: string
  nickName?: string
  headimgUrl?: string
  sex?: string | number
  birthday?: string
  country?: string
  province?: string
  city?: string
  pointsCurrent?: number
  couponNum?: number
  /** The sign-in token, the same text as the stored one. */
  thirdSession?: string
  /** The code in the user's own share links, and the code of the person who invited them. */
  userCode?: string
  sharerUserCode?: string
  idCardNo?: string
  /** Real-name certification; empty when not certified. */
  userCertified?: Certification | null
  /** An affiliate's has a `userId` above 0. */
  distributionUser?: { userId?: string | number } | null
  /** Comes with the profile, but is not stored. */
  addr?: string
  appId?: string
  openId?: string
  register?: unknown
  needNickNameLogin?: unknown
  cardCode?: string
  channelId?: string
  createTime?: string
  delFlag?: string
  tenantId?: string | number
  version?: string | number
}

/** The fields that are kept, in the order in which they are stored. Name and ID number stay with the server. */
// prettier-ignore
const FIELDS = [
  'appId', 'birthday', 'cardCode', 'channelId', 'city', 'country', 'couponNum', 'createTime', 'delFlag',
  'distributionUser', 'erpCardno', 'erpCid', 'erpCustType', 'erpCustTypename', 'headimgUrl', 'id',
  'needNickNameLogin', 'nickName', 'openId', 'phone', 'pointsCurrent', 'province', 'register', 'sex',
  'sharerUserCode', 'tenantId', 'thirdSession', 'userCode', 'userGrade', 'version',
] satisfies (keyof UserInfo)[]

/** A guest's record, stored as a text: every field read on it yields nothing. */
const GUEST = JSON.stringify({ id: null })

/** What is stored of the user; the guest's text has no fields, so it counts as a record without any. */
export const getUserInfo = () => readStorage('user_info') as UserInfo | undefined

/** Whether somebody else has signed in since: a late response for the earlier user must then be ignored. */
export function isAnother(user: UserInfo['id']) {
  const current = getUserInfo()?.id
  return Boolean(user && current) && String(user) !== String(current)
}

/** Stores the user's record; a value that is not a record is ignored. */
export function saveUser(user: unknown) {
  if (!user || typeof user !== 'object') return
  const record = user as UserInfo
  writeStorage('user_info', Object.fromEntries(FIELDS.map((field) => [field, record[field]])))
}

/** Writes a change that the server has confirmed into the stored record, unless another user is signed in by now. */
export function updateUser(changes: UserInfo) {
  const user = getUserInfo()
  if (user?.id && String(user.id) === String(changes.id)) saveUser({ ...user, ...changes })
}

export const saveGuest = () => writeStorage('user_info', GUEST)

export const getToken = () => readStorage('third_session') ?? ''
export const saveToken = (token: string) => writeStorage('third_session', token)
export const removeToken = () => removeStorage('third_session')
