import { ref } from 'vue'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { getBankInnerPathQuery, getBankInnerpathSign as signTransferPath, getPurse } from '@/api/wallet'
import { accountOf } from '@/app/wallet'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl } from '@/platform/pages'
import { isOff } from '@/utils/values'

/** The numbers of the bank's pay page. */
export enum Transfer {
  TopUp = 1,
  Withdrawal = 2,
}

/** The path whose signing needs an SMS code; the bank sends it when it names the path. */
const WITH_CODE = '20'

/** Leads to the bank's pay page. Before the first transfer, the way from the bound card to the wallet is signed. */
export function useTransfer() {
  const { isOnTop, replaceWith } = useNavigation()
  const asksCode = ref(false)
  let operation = Transfer.TopUp
  let bankInnerPath = ''
  let wasAtBank = false

  function openBank() {
    asksCode.value = false
    if (!isOnTop()) return
    wasAtBank = true
    navigateTo(pageUrl('/pages/wallet/pay/index', { type: operation }))
  }

  /** Whether the bank's page has been open since the last call, and may have moved money. */
  function endVisit() {
    const wasThere = wasAtBank
    wasAtBank = false
    return wasThere
  }

  async function isSigned() {
    const account = accountOf(await unwrap(getPurse()))
    return account && !isOff(account.firstInnerFlag)
  }

  async function sign(messageCode: string) {
    const signed = await attempt(unwrap(signTransferPath({ bankInnerPath, messageCode })).then(() => true))
    // The response may have got lost after the bank had signed; the same code would then be refused for ever.
    return signed ?? isSigned()
  }

  const { busy, submit: transfer } = useSubmit(async (chosen: Transfer) => {
    operation = chosen
    const account = accountOf(await unwrap(getPurse()))
    // It was closed on another phone since.
    if (!account) return replaceWith('/pages/wallet/personal-information/index')
    if (!isOff(account.firstInnerFlag)) return openBank()
    const path = (await unwrap(getBankInnerPathQuery()))?.best_path
    if (!path) return showToast('暂时无法办理，请稍后再试')
    if (!isOnTop()) return
    bankInnerPath = String(path)
    if (bankInnerPath === WITH_CODE) asksCode.value = true
    else if (await sign('')) openBank()
  })

  async function signWith(code: string) {
    // The user may have closed the pop-up, or an earlier code was right after all.
    if (asksCode.value && (await sign(code)) && asksCode.value) openBank()
  }
  /** A code that was corrected while the wrong one is still on its way is the next one tried. */
  const { submit: enterCode } = useSubmit(signWith, { inTurn: true })

  return { asksCode, busy, transfer, enterCode, endVisit }
}
