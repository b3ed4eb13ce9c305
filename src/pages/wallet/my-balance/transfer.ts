import { ref } from 'vue'
import { unwrap } from '@/api/request'
import {
  getBankInnerPathQuery,
  getBankInnerpathSign as signTransferPath,
  getPurse,
  type WalletAccount,
} from '@/api/wallet'
import { accountOf } from '@/app/wallet'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl } from '@/platform/pages'
import { targets } from '@/store/targets'
import { isOff } from '@/utils/values'
import { useLateMoney } from './late-money'

/** The numbers of the bank's pay page. */
export enum Transfer {
  TopUp = 1,
  Withdrawal = 2,
}

/** The path whose signing needs an SMS code; the bank sends it when it names the path. */
const WITH_CODE = '20'

/** Leads to the bank's pay page. Before the first transfer, the way from the bound card to the wallet is signed. */
export function useTransfer(account: Loader<WalletAccount>) {
  const { isOnTop, replaceWith } = useNavigation()
  const asksCode = ref(false)
  /** What the user is being led to. */
  let operation: Transfer | undefined
  let bankInnerPath = ''
  const expectMoney = useLateMoney(account)

  function openBank() {
    asksCode.value = false
    if (!operation || !isOnTop()) return
    if (operation === Transfer.TopUp) expectMoney()
    navigateTo(pageUrl('/pages/wallet/pay/index', { type: operation }))
  }

  function cancel() {
    asksCode.value = false
    operation = undefined
  }

  const { submit: sign } = useStep({
    on: targets.transferPath,
    send: (messageCode: string) => unwrap(signTransferPath({ bankInnerPath, messageCode })),
    async find() {
      const purse = accountOf(await unwrap(getPurse()))
      return purse && !isOff(purse.firstInnerFlag) ? purse : undefined
    },
    done: openBank,
    said: '银行卡转账已开通，可以充值和提现',
  })

  const { busy, submit: transfer } = useSubmit(async (chosen: Transfer) => {
    operation = chosen
    const purse = accountOf(await unwrap(getPurse()))
    // It was closed on another phone since.
    if (!purse) return replaceWith('/pages/wallet/personal-information/index')
    if (!isOff(purse.firstInnerFlag)) return openBank()
    const path = (await unwrap(getBankInnerPathQuery()))?.best_path
    if (!path) return showToast('暂时无法办理，请稍后再试')
    // It names the phone that gets the code.
    if (!account.data) await account.reload()
    if (!isOnTop()) return
    bankInnerPath = String(path)
    if (bankInnerPath === WITH_CODE) asksCode.value = true
    else await sign('')
  })

  /** A code that was corrected while the wrong one is still on its way is the next one tried. */
  const { submit: enterCode } = useSubmit(async (code: string) => asksCode.value && sign(code), {
    inTurn: true,
  })

  return { asksCode, busy, transfer, enterCode, cancel }
}
