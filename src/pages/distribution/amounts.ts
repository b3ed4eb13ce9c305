import { exactYuan, type Money } from '@/utils/money'

/** What has been earned or spent; a missing amount is none. */
export const earned = (amount: Money) => exactYuan(amount || 0, '￥')

/** For the withdrawable commission, which never shows below zero. */
export const notBelowZero = (amount: Money) => (Number(amount) > 0 ? amount : 0)
