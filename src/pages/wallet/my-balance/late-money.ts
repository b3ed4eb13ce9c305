import { attempt } from '@/api/errors'
import type { Amount } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { getAccountQuery, type WalletAccount } from '@/api/wallet'
import { askWhileLate } from '@/composables/ask-while-late'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { isSamePrice } from '@/utils/money'

/** They take some two minutes. By then a top-up counts as not made. */
const READINGS = 5

/**
 * The bank may credit a top-up after its page has closed. Call the returned function before that page opens: while the
 * balance stands as it did then, it is read again.
 */
export function useLateMoney(account: Loader<WalletAccount>) {
  const { isOnTop } = useNavigation()
  let before: Amount | undefined
  let readings = 0

  async function readAgain() {
    // The page reads it itself when it comes back.
    if (!isOnTop()) return
    readings++
    const found = await attempt(unwrap(getAccountQuery(IN_BACKGROUND)))
    if (found) account.data = found
  }

  askWhileLate(
    () => account.data,
    (found) => readings < READINGS && isSamePrice(found?.available_balance, before),
    readAgain,
  )

  return () => {
    before = account.data?.available_balance
    readings = 0
  }
}
