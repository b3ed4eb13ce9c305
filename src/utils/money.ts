import type { Amount } from '@/api/records/result'
import { UNKNOWN } from './values'

export type Money = Amount | null | undefined

/** Real prices have fewer decimals than this. Further ones are rounding noise of floating-point sums. */
const DECIMALS = 6

/** An amount as the text that says it exactly, whichever way the server sends it. */
export function exactly(amount: Money): string {
  const text = String(amount ?? '').trim()
  const isNoisy = typeof amount === 'number' || (text.split('.')[1] ?? '').length > DECIMALS
  return isNoisy && Number.isFinite(Number(text)) ? String(Number(Number(text).toFixed(DECIMALS))) : text
}

/** Writes cents with both digits: "89.90", but "129". */
export const withCents = (amount: Money) => exactly(amount).replace(/\.\d$/, '$&0')

/** A value that is not a number counts as 0. */
const cents = (amount: Money) => Math.round(Number(exactly(amount)) * 100) || 0

export const sumOf = (...amounts: Money[]) =>
  amounts.reduce<number>((sum, amount) => sum + cents(amount), 0) / 100
export const difference = (from: Money, less: Money) => (cents(from) - cents(less)) / 100

const decimalsOf = (amount: Money) => exactly(amount).split('.')[1]?.length ?? 0

/** The exact product, not rounded to cents: 19.9 × 3 is 59.7. A factor that is no number counts as 0. */
export function accMul(a: Money, b: Money) {
  const product = Number(exactly(a)) * Number(exactly(b)) || 0
  return Number(product.toFixed(decimalsOf(a) + decimalsOf(b)))
}

/** "129.00" and 129 are the same price; a missing one is the same as no other. */
export const isSamePrice = (a: Money, b: Money) => hasAmount(a) && hasAmount(b) && Number(a) === Number(b)

/** Whether there is an amount; zero counts. */
export const hasAmount = (amount: Money) =>
  amount !== null && amount !== undefined && amount !== '' && !Number.isNaN(Number(amount))

/** How far the second price lies below the first; 0 while one of them is unknown. */
export const priceCut = (from: Money, to: Money) =>
  hasAmount(from) && hasAmount(to) ? difference(from, to) : 0

export interface AmountParts {
  /** The whole part, with its minus. */
  integer: string
  /** The point and what follows it, or undefined. */
  decimal: string
}

/** ".5" and "-.5" leave their zero out. */
const wholePart = (integer: string) => (/^-?$/.test(integer) ? `${integer}0` : integer)

/** At least two decimals, never cut or rounded. A value that is not a number shows as zero. */
export function splitPrice(price: Money): AmountParts {
  const text = exactly(price)
  const [integer, digits = ''] = text.split('.')
  if (!Number(text)) return { integer: '0', decimal: '.00' }
  const isWhole = !(Number(digits) > 0)
  return { integer: wholePart(integer), decimal: isWhole ? '.00' : `.${digits.padEnd(2, '0')}` }
}

/* Amounts inside texts. Some texts have the wide sign. A missing amount is not zero, but unknown. */

type Sign = '¥' | '￥'

/** The minus of an amount stands before its sign. */
const signed = (figure: string, sign: Sign) =>
  figure.startsWith('-') ? `−${sign}${figure.slice(1)}` : sign + figure

/** To the cent, without a sign: "12.00". */
export const toCents = (amount: Money) => (cents(amount) / 100).toFixed(2)

/** To the cent: "¥12.00", "−¥5.00". */
export const yuan = (amount: Money, sign: Sign = '¥') =>
  hasAmount(amount) ? signed(toCents(amount), sign) : UNKNOWN

/** Without needless decimals: "¥12", "¥8.50". */
export const exactYuan = (amount: Money, sign: Sign = '¥') =>
  exactly(amount) ? signed(withCents(amount), sign) : UNKNOWN

/** Keeps an amount's own decimals, cut after the second. */
export const OWN_DECIMALS = -1

export function splitAmount(value: Money, decimals = OWN_DECIMALS): AmountParts {
  if (decimals === OWN_DECIMALS) {
    const [integer, digits] = exactly(Number.isNaN(value) ? 0 : value).split('.')
    return { integer: wholePart(integer), decimal: digits ? `.${digits.slice(0, 2)}` : '' }
  }
  const amount = Number(exactly(value)) || 0
  if (decimals === 0) return { integer: String(Math.trunc(amount)), decimal: '' }
  const [integer, digits] = amount.toFixed(decimals).split('.')
  return { integer, decimal: `.${digits}` }
}
