import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { forgetBankCards } from './bank-card'
import { globalData } from './global-data'
import { forgetAllKept, passOnKept } from './kept'
import { STORED_RECORDS, type Owner, type RecordKey } from './stored-records'
import { getUserInfo, type UserInfo } from './user'

const KEYS = Object.keys(STORED_RECORDS) as RecordKey[]

const forget = (owner: Owner) =>
  KEYS.filter((key) => STORED_RECORDS[key].owner === owner).forEach(removeStorage)

/** Removes what is stored for the current user. Call it before the user's own record is replaced. */
export function forgetUserRecords({ expired = false } = {}) {
  const id = getUserInfo()?.id
  // A guest's request can be refused as "expired" too. A student record from before the sign-in must stay.
  if (expired && !id) return
  // First, because other tabs of the browser ask for it when the user's record goes.
  if (expired) writeStorage('expired_user_id', id)
  forget('user')
  forgetBankCards()
  globalData.AuthenticationType = ''
  if (expired) return
  forget('returning user')
  forgetAllKept()
}

/** Before a user signs in: removes what another user has left. */
export function forgetOtherUsers(user: UserInfo) {
  const isOther = (id: UserInfo['id']) => Boolean(id) && String(id) !== String(user.id)
  if (isOther(getUserInfo()?.id)) forgetUserRecords()
  passOnKept(user)
  if (isOther(readStorage('expired_user_id'))) forget('returning user')
  removeStorage('expired_user_id')
}
