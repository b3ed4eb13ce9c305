import type { UserWithdrawBankAccount } from '@/api/distribution'

/** The bound account, or nothing: without one the server may send an empty record or the text "null". */
export const boundAccount = (account: UserWithdrawBankAccount | string | null | undefined) =>
  account && typeof account === 'object' && account.id ? account : undefined

const RUNNING = '0'

/** What distinguishes an account from an earlier one. The whole number must not be stored on the phone. */
export const traitsOf = (account?: UserWithdrawBankAccount) => ({
  end: String(account?.bankCardNo ?? '').slice(-4),
  review: String(account?.examineStatus ?? ''),
})

/** Whether an account was bound since `before`: its number differs, or its review has started again. */
export function isBoundSince(before: ReturnType<typeof traitsOf>, account: UserWithdrawBankAccount) {
  const { end, review } = traitsOf(account)
  return end !== before.end || (before.review !== RUNNING && review !== before.review)
}
