import { unwrap } from '@/api/request'
import { isAccount as getAccount, type PurseAccount } from '@/api/wallet'
import { readStorage, writeStorage } from '@/platform/storage'
import { forgetBankCards } from '@/store/bank-card'
import { getUserInfo } from '@/store/user'

const ACCOUNT = 'Account'

/** The account of a response, in which the server says "no wallet" with nothing, an empty text or an empty list. */
export const accountOf = (data: PurseAccount | unknown[] | string | null | undefined) =>
  data && typeof data === 'object' && !Array.isArray(data) ? data : undefined

/** Whether the user had a wallet when the server last said so. */
export const hasWallet = () => accountOf(readStorage(ACCOUNT)) !== undefined

/** Fetches the wallet's account, and stores that there is one. Without a wallet there is no `account`. */
export async function loadAccount() {
  const userId = getUserInfo()?.id
  const account = accountOf(await unwrap(getAccount()))
  // Another user may have signed in meanwhile. Nothing needs the ID number to be on the phone.
  if (userId === getUserInfo()?.id) writeStorage(ACCOUNT, account ? { ...account, idNo: undefined } : null)
  return { account }
}

/** The bank has closed the wallet, so nothing is kept of its holder. */
export function forgetWallet() {
  writeStorage(ACCOUNT, null)
  forgetBankCards()
}
