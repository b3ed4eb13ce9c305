import type { UserWithdrawBankAccount } from '@/api/distribution'

/** The bound account, or nothing: without one the server may send an empty record or the text "null". */
export const boundAccount = (account: UserWithdrawBankAccount | string | null | undefined) =>
  account && typeof account === 'object' && account.id ? account : undefined
