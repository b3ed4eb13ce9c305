import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { getCustInfoCheck, isAuthentication as getReview } from '@/api/wallet'
import { loadAccount } from '@/app/wallet'
import { checkForm } from '@/composables/form-checks'
import { scheduleLoad } from '@/composables/load-on'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { holdLoading } from '@/platform/dialogs'
import { navigateTo, pageUrl, type PageUrl } from '@/platform/pages'
import { isOn } from '@/utils/values'
import { Operation } from '../hand-off'

const NOTHING_LEFT = 'N'

/** Opens the page for what the bank still needs before it upgrades the account. The state is loaded at every show. */
export function useUpgrade() {
  const { isOnTop } = useNavigation()
  let asked: ReturnType<typeof ask> | undefined

  async function ask() {
    const [{ account }, review, check] = await Promise.all([
      loadAccount(),
      unwrap(getReview()),
      unwrap(getCustInfoCheck()),
    ])
    const { occupation_flag, company_flag, addr_flag } = check ?? {}
    return {
      hasWallet: Boolean(account),
      mayRise: isOn(account?.openType),
      isReviewed: Boolean(review),
      isInformed: [occupation_flag, company_flag, addr_flag].includes(NOTHING_LEFT),
    }
  }

  async function askAgain() {
    asked = ask()
    await attempt(asked)
  }
  scheduleLoad(askAgain, { loadOn: 'show', signedInOnly: true })

  const known = async () => (asked && (await attempt(asked))) ?? ask()

  const { busy, submit: toUpgrade } = useSubmit(async () => {
    const { hasWallet, mayRise, isReviewed, isInformed } = await known().finally(holdLoading())
    if (!hasWallet) return isOnTop() && navigateTo('/pages/wallet/personal-information/index')
    if (!checkForm({ failsIf: !mayRise, message: '当前账户等级已是最高等级，无法继续升级！' })) return
    let next: PageUrl = '/pages/wallet/wallet-artificial/index'
    if (isReviewed) {
      next = isInformed
        ? pageUrl('/pages/wallet/wallet-password/index', { type: Operation.Upgrade })
        : '/pages/wallet/cust-info/index'
    }
    if (isOnTop()) navigateTo(next)
  })

  return { busy, toUpgrade }
}
