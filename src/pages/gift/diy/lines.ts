import type { DiyGiftGoods } from '@/api/card-faces'
import { accMul, sumOf, toCents, type Money } from '@/utils/money'

/** The most of one gift in an order. */
export const MOST = 999

/** A gift with its chosen quantity, absent until the first tap on plus. */
export interface GiftLine extends DiyGiftGoods {
  quantity?: number
}

/** What the selection bar hands on. */
export interface GiftSelection {
  /** With two decimals. */
  allPrice: string
  cartList: GiftLine[]
  total: number
}

export const isChosen = ({ quantity }: GiftLine) => (quantity ?? 0) > 0

export const countOf = (lines: GiftLine[]) => lines.reduce((count, { quantity = 0 }) => count + quantity, 0)

export const totalOf = (lines: { quantity?: number; salePrice?: Money }[]) =>
  toCents(sumOf(...lines.map(({ quantity, salePrice }) => accMul(quantity, salePrice))))

/* The value of a physical card */

const LEAST_VALUE = 10
const MOST_VALUE = 5000

/** The whole number at the beginning of what was typed, at most the largest value; undefined for a value too small. */
export function readFaceValue(text: string) {
  const value = parseInt(text, 10)
  return value >= LEAST_VALUE ? Math.min(value, MOST_VALUE) : undefined
}
