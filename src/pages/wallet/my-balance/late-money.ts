import { attempt } from '@/api/errors'
import type { Amount } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { getAccountQuery, type WalletAccount } from '@/api/wallet'
import { askWhileLate } from '@/composables/ask-while-late'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { isSamePrice } from '@/utils/money'

/** The maximum number of questions, which take about two minutes. After that, the top-up counts as not made. */
const READINGS = 5

/**
 * The bank may credit a top-up after its page has closed. Call the returned function before that page opens. As long as
 * the balance is the same as then, it is loaded again and again.
 */
export function useLateMoney(account: Loader<WalletAccount>) {
  const { isOnTop } = useNavigation()
  let before: Amount | undefined
  let readings = 0

  async function readAgain() {
    // When the page shows again, it loads the balance itself.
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
