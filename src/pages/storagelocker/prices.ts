import { hasAmount, type Money } from '@/utils/money'

/** With two decimals, but a plain 0. */
export const priceText = (price: Money) =>
  hasAmount(price) && Number(price) !== 0 ? Number(price).toFixed(2) : '0'
