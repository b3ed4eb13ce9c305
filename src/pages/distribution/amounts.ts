import { exactly, type Money } from '@/utils/money'

/** What an affiliate has earned and where it goes, as steps name it. */
export const COMMISSION = 'commission'

/** An amount as the server sends it. */
export const yuanText = (amount: Money) => `￥${exactly(amount || 0)}`

/** For the withdrawable commission, which never shows below zero. */
export const notBelowZero = (amount: Money) => (Number(amount) > 0 ? amount : 0)
