import type { PreOrder } from '@/api/records/checkout'
import type { Amount } from '@/api/records/result'
import { difference, type Money } from '@/utils/money'
import { numberOf } from '@/utils/values'

/** How much of a balance pays for the order. */
export type Deduction = 'none' | 'most' | 'own'

export type WalletChoice = { use: 'none' | 'most' } | { use: 'own'; amount: string }

export const lesserOf = (a: Amount | undefined, b: Amount | undefined) => (difference(a, b) > 0 ? b : a) ?? 0

/** `paymentPursePrice` of a pricing request, in which "-1" asks for the most. */
export function walletRequest(choice: WalletChoice): Amount {
  if (choice.use === 'own') return choice.amount
  return choice.use === 'most' ? '-1' : 0
}

/** The wallet change that a priced order takes; undefined for none. */
export function walletAmount(choice: WalletChoice, { purseDeductPrice }: Pick<PreOrder, 'purseDeductPrice'>) {
  if (choice.use === 'none') return undefined
  const amount = choice.use === 'own' ? lesserOf(choice.amount, purseDeductPrice) : purseDeductPrice
  return numberOf(amount) > 0 ? amount : undefined
}

/** A typed amount without stray characters, leading zeros and digits after the cents. */
export function tidyAmount(text: string) {
  const [whole, cents] = text.replace(/[^\d.]/g, '').split('.')
  const yuan = whole.replace(/^0+(?=\d)/, '')
  return cents === undefined ? yuan : `${yuan || 0}.${cents.slice(0, 2)}`
}

/** What the gift-card field shows for a typed text, and why it can't be used. */
export function readGiftAmount(text: string, most: Money): { text: string; error?: string } {
  if (!text) return { text, error: '请输入金额' }
  if (!(Number(text) > 0) || !/^\d*(\.\d{0,2}0*)?$/.test(text.trim())) {
    return { text, error: '金额错误必须大于0或保留两位小数，请重新输入' }
  }
  return { text: difference(text, most) > 0 ? String(numberOf(most)) : tidyAmount(text) }
}
