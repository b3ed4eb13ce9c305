import { exactly, type Money } from '@/utils/money'

/** An amount as the server sends it. */
export const yuanText = (amount: Money) => `￥${exactly(amount || 0)}`

/** For the withdrawable commission, which never shows below zero. */
export const notBelowZero = (amount: Money) => (Number(amount) > 0 ? amount : 0)
