import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { forgetBankCards } from './bank-card'
import { globalData } from './global-data'
import { getUserInfo, type UserInfo } from './user'

/** Storage keys whose records belong to the signed-in user. Add every new one here, or the next user inherits it. */
const USER_RECORDS = [
  // Checkout
  'school_user_info',
  // Orders
  'searchMyOrderList',
  // Parking
  'parkFee',
  'openEtc',
  // Wallet
  'Account',
  'WALLET_CLOSE',
  // Gift cards and pay codes
  'paypaymentuserpassword',
  'cardNo',
  'giveList',
  'giftPayNotifyContent',
  'qrPayNotifyContent',
]

/** These outlive a sign-in that expired, so that the same user can go on where he was. */
const RESUMABLE_RECORDS = [
  'param-orderConfirm',
  'param-userAddressForm',
  // Member activities: the sign-up and the refund that were begun
  'memberactivity',
  'refundInfo',
  'diyOrderGenerate',
  // Invoices: the orders that the open form is about
  'orderInvoice',
  // Search
  'searchHistory',
  'searchPlaceholderText',
]
/** The id of the user for whom the resumable records are kept. */
const EXPIRED_USER = 'expired_user_id'

/** Removes what is stored for the current user. Call it before his own record is replaced. */
export function forgetUserRecords({ expired = false } = {}) {
  const id = getUserInfo()?.id
  // A guest's request can be answered "expired" too; the student record that came before his sign-in must stay.
  if (expired && !id) return
  USER_RECORDS.forEach(removeStorage)
  forgetBankCards()
  globalData.AuthenticationType = ''
  if (expired) writeStorage(EXPIRED_USER, id)
  else [...RESUMABLE_RECORDS, EXPIRED_USER].forEach(removeStorage)
}

/** Before a user signs in: removes what another user has left. */
export function forgetOtherUsers(user: UserInfo) {
  const isOther = (id: UserInfo['id']) => Boolean(id) && String(id) !== String(user.id)
  if (isOther(getUserInfo()?.id)) forgetUserRecords()
  if (isOther(readStorage(EXPIRED_USER))) RESUMABLE_RECORDS.forEach(removeStorage)
  removeStorage(EXPIRED_USER)
}
