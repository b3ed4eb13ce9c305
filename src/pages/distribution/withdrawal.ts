import { getBankDistributionTotalAmount } from '@/api/distribution'
import { unwrap } from '@/api/request'
import { checkForm } from '@/composables/form-checks'
import { difference, exactly, type Money } from '@/utils/money'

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

/** Whether so much is being withdrawn. While any withdrawal is, or has ended unseen, no other one is offered. */
export async function isWithdrawn(amount: Money) {
  const { userWithdrawStatus, applyAmount } = (await unwrap(getBankDistributionTotalAmount())) ?? {}
  return hasStatus(userWithdrawStatus) && difference(applyAmount, amount) === 0
}
