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

/** The bank's numbers for what its pay page does. */
export enum Transfer {
  TopUp = 1,
  Withdrawal = 2,
}

/** The transfer path that needs an SMS code. The bank sends the code in the moment in which it names this path. */
const WITH_CODE = '20'

/** Opens the bank's pay page. Before the first transfer, the user must agree to transfers between card and wallet. */
export function useTransfer(account: Loader<WalletAccount>) {
  const { isOnTop, replaceWith } = useNavigation()
  const asksCode = ref(false)
  /** The transfer that the user has chosen. */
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
    /** It is only asked for while the way is not signed. */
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
    // The wallet was closed on another phone meanwhile.
    if (!purse) return replaceWith('/pages/wallet/personal-information/index')
    if (!isOff(purse.firstInnerFlag)) return openBank()
    const path = (await unwrap(getBankInnerPathQuery()))?.best_path
    if (!path) return showToast('暂时无法办理，请稍后再试')
    // The account contains the phone number that gets the code.
    if (!account.data) await account.reload()
    if (!isOnTop()) return
    bankInnerPath = String(path)
    if (bankInnerPath === WITH_CODE) asksCode.value = true
    else await sign('')
  })

  /** If the user corrects the code while the wrong one is being checked, the corrected one is checked next. */
  const { submit: enterCode } = useSubmit(async (code: string) => asksCode.value && sign(code), {
    inTurn: true,
  })

  return { asksCode, busy, transfer, enterCode, cancel }
}
