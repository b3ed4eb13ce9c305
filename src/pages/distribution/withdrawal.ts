import {
  userwithdrawRecordPage,
  userwithdrawRecordSave,
  type UserWithdrawRecord,
  type WithdrawalForm,
} from '@/api/distribution'
import { refusal, unlessDone } from '@/api/errors'
import { unwrap } from '@/api/request'
import { checkForm } from '@/composables/form-checks'
import { tell } from '@/platform/dialogs'
import { difference, exactly, type Money } from '@/utils/money'
import { listOf } from '@/utils/values'

/** Whether so much may be asked for. A toast says why not. */
export const checkAmount = (amount: Money, { least, most }: { least: Money; most: Money }) =>
  checkForm(
    {
      failsIf: difference(amount, least) < 0,
      message: `申请金额必须大于最低提现金额${exactly(least)}`,
    },
    { failsIf: difference(amount, 0) <= 0, message: '申请金额必须大于0' },
    { failsIf: difference(amount, most) > 0, message: '申请金额不能超过可提现金额' },
  )

/** As a number, the status of a running withdrawal is 0. */
export const hasStatus = (status: unknown) => status !== undefined && status !== null && status !== ''

/** Another phone was faster. The page then shows what has become of that withdrawal. */
export const ALREADY_WITHDRAWN = '您已有一笔提现申请，本次提现未提交'

const RUNNING = '0'

/**
 * Whether so much is being withdrawn to this account. It was not before, as none is offered while one runs. Another phone
 * may withdraw as much to another account.
 */
async function isWithdrawn(amount: Money, isAccount: (record: UserWithdrawRecord) => boolean) {
  const running = await unwrap(userwithdrawRecordPage({ current: 1, size: 10, userWithdrawStatus: RUNNING }))
  return listOf(running?.records).some(
    (record) => difference(record.applyAmount, amount) === 0 && isAccount(record),
  )
}

/** The server responds to a withdrawal that it has accepted with some data. An empty response means that it has refused. */
async function accepted(call: ReturnType<typeof userwithdrawRecordSave>) {
  const response = await call
  if (await unwrap(response)) return
  // Its message alone may be the "success" of any response with code 0.
  const words = `提现申请没有提交：${response.msg || '请稍后再试'}`
  throw refusal(words, () => tell(words))
}

/** Asks for a withdrawal. `isAccount` tells which of the running ones are to the same account. */
export const sendWithdrawal = (form: WithdrawalForm, isAccount: (record: UserWithdrawRecord) => boolean) =>
  unlessDone(accepted(userwithdrawRecordSave(form)), () => isWithdrawn(form.applyAmount, isAccount))

/** Whether two records name the same card. Each may show its last four digits only. */
export const isSameCard = (one?: string, other?: string) =>
  Boolean(one && other) && one!.slice(-4) === other!.slice(-4)
