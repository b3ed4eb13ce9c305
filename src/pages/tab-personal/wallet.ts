import { computed } from 'vue'
import { attempt } from '@/api/errors'
import { TemplateType } from '@/api/messages'
import { unwrap } from '@/api/request'
import { getAccountQuery } from '@/api/wallet'
import { hasWallet, loadAccount } from '@/app/wallet'
import { useLoader } from '@/composables/loader'
import { useLoginGate } from '@/composables/login-gate'
import { targets } from '@/store/targets'

/** The wallet's balance, and the entry to the wallet or to the form that opens one. */
export function useWallet() {
  const { openAfterTemplates } = useLoginGate()

  /** If the balance can't be loaded again, the old one is removed, because the bank may have moved money since. */
  const balance = useLoader(() => (hasWallet() ? attempt(unwrap(getAccountQuery())) : undefined), {
    loadOn: 'demand',
    about: targets.wallet,
    neverOutdated: true,
  })
  const account = useLoader(loadAccount, { loadOn: 'demand', onLoaded: () => void balance.reload() })

  return {
    /** Undefined until it is known, and empty without a wallet. */
    availableBalance: computed(() => {
      if (balance.data) return String(balance.data.available_balance ?? '')
      return account.data && !account.data.account ? '' : undefined
    }),
    reload: account.reload,
    isGo: () =>
      openAfterTemplates(TemplateType.Wallet, () =>
        hasWallet() ? '/pages/wallet/my-balance/index' : '/pages/wallet/personal-information/index',
      ),
  }
}
