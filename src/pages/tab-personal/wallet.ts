import { computed } from 'vue'
import { TemplateType } from '@/api/messages'
import { unwrap } from '@/api/request'
import { getAccountQuery, isAccount } from '@/api/wallet'
import { useLoader } from '@/composables/loader'
import { useLoginGate } from '@/composables/login-gate'
import { onShow } from '@/platform/pages'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** The server says "no wallet" with nothing, an empty text or an empty list. */
function hasWallet() {
  const account = readStorage<{ length?: number }>('Account')
  return Boolean(account) && account?.length !== 0
}

function forgetClosedWallet() {
  if (readStorage('WALLET_CLOSE') !== 'close') return
  for (const key of ['USER_WALLET_INFO', 'Authentication', 'WALLET_CLOSE']) removeStorage(key)
}

/** The wallet's balance, and the entry to the wallet or to the form that opens one. */
export function useWallet() {
  const { openAfterTemplates } = useLoginGate()

  const balance = useLoader(() => (hasWallet() ? unwrap(getAccountQuery()) : undefined), { loadOn: 'demand' })
  // Wrapped in a record, so that an empty account is stored too.
  const account = useLoader(async () => ({ record: await unwrap(isAccount()) }), {
    loadOn: 'demand',
    onLoaded({ record }) {
      writeStorage('Account', record)
      void balance.reload()
    },
  })

  onShow(forgetClosedWallet)

  return {
    availableBalance: computed(() => String(balance.data?.available_balance ?? '')),
    reload: account.reload,
    isGo: () =>
      openAfterTemplates(TemplateType.Wallet, () =>
        hasWallet() ? '/pages/wallet/my-balance/index' : '/pages/wallet/personal-information/index',
      ),
  }
}
