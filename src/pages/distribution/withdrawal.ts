import { userwithdrawRecordPage, type UserWithdrawRecord } from '@/api/distribution'
import { unwrap } from '@/api/request'
import { checkForm } from '@/composables/form-checks'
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
export async function isWithdrawn(amount: Money, isAccount: (record: UserWithdrawRecord) => boolean) {
  const running = await unwrap(userwithdrawRecordPage({ current: 1, size: 10, userWithdrawStatus: RUNNING }))
  return listOf(running?.records).some(
    (record) => difference(record.applyAmount, amount) === 0 && isAccount(record),
  )
}

/** Whether two records name the same card. Each may show its last four digits only. */
export const isSameCard = (one?: string, other?: string) =>
  Boolean(one && other) && one!.slice(-4) === other!.slice(-4)
