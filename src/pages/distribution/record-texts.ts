import type { UserWithdrawRecord } from '@/api/distribution'

type Texts = Partial<Record<string, string>>

const textIn = (texts: Texts) => (code: unknown) => texts[String(code)] ?? ''

/* What the codes of a withdrawal record say. */

export const statusText = textIn({ 0: '提现中', 1: '已提现', 2: '提现失败' })
export const paymentMethodText = textIn({ 1: '银行卡转账' })
export const withdrawTypeText = textIn({ 1: '佣金提现' })

/** Where the money goes: the account as it was typed, or the bound card. */
export const accountText = ({ paymentDetail, bankName, bankCardNo }: UserWithdrawRecord) =>
  paymentDetail || `${bankName ?? ''} ${String(bankCardNo ?? '').slice(-4)}`
