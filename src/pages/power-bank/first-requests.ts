import { attempt, withoutWords } from '@/api/errors'
import { getPowerbankpay as getDepositRule, getPowerbankrule, getPowerbankuser } from '@/api/power-bank'
import { tell } from '@/platform/dialogs'
import { onLoad, onShow, usePage } from '@/platform/pages'
import { getUserInfo } from '@/store/user'

/** These pages treat a user without a member tier as a guest. */
export const memberTier = () => (getUserInfo()?.id ? getUserInfo()?.erpCustType || undefined : undefined)

/** Tells guests to sign in. The page stays open. */
export const useSignInNotice = () =>
  onLoad(() => {
    if (!memberTier()) void tell('您当前还未登录，请先登录后在使用该功能')
  })

/** Neither the response nor a failure is shown. */
const send = (call: () => Promise<unknown>) => void attempt(withoutWords(call))

/**
 * Requests the member's fee rule, account and deposit when a page opens. Only the deposit page shows the account, and loads
 * it itself.
 */
export function useFirstRequests({ withAccount = true } = {}) {
  const { ruleId } = usePage().options
  onLoad(() => {
    if (memberTier() && ruleId) send(() => getPowerbankrule({ ruleId, cust: memberTier() }))
  })
  onShow(() => {
    if (!memberTier()) return
    if (withAccount) send(getPowerbankuser)
    send(() => getDepositRule({ cust: memberTier() }))
  })
}
