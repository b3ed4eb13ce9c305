import type { ParkingDeduction, ParkingOrder } from '@/api/parking'
import { difference, hasAmount, sumOf, toCents, type Money } from '@/utils/money'
import { listOf, numberOf } from '@/utils/values'

/* The final cost of a stay. All sums are made in cents, and each amount is calculated in one place only. */

const isSameKind = (one: ParkingDeduction, other: ParkingDeduction) =>
  String(one.deductMode) === String(other.deductMode) &&
  String(one.deductSource) === String(other.deductSource)

/** Adds up deductions of the same kind, in the place of the first one. */
export function formatDetails(details: ParkingOrder['details']): ParkingDeduction[] {
  const merged: ParkingDeduction[] = []
  for (const detail of listOf(details)) {
    const index = merged.findIndex((kept) => isSameKind(kept, detail))
    if (index < 0) merged.push(detail)
    else merged[index] = { ...merged[index], money: toCents(sumOf(merged[index].money, detail.money)) }
  }
  return merged
}

export const totalOf = (details: ParkingOrder['details']) =>
  sumOf(...listOf(details).map(({ money }) => money))

export const calculateTotalDebts = ({ debts }: ParkingOrder) =>
  sumOf(...listOf(debts).map(({ parkFee }) => parkFee))

/** What the stay and the earlier ones cost after the car park's own deductions. */
const beforePoints = (order: ParkingOrder) =>
  difference(sumOf(order.totalFee, calculateTotalDebts(order)), totalOf(order.details))

export interface PointsOption {
  /** So many points for so much money. */
  integral: number
  money: number
}

const cents = (amount: Money) => Math.round(sumOf(amount) * 100)

/** The points that can be spent: in steps of the car park's rate, up to the fee. None if nothing is due. */
export function computedIntegralOptions(order: ParkingOrder): PointsOption[] {
  const step = cents(order.pointMoney)
  const rate = numberOf(order.pointRate)
  const due = cents(beforePoints(order))
  if (step <= 0 || rate <= 0 || due <= 0 || calculateFinalAmount(order) <= 0) return []

  const feeSteps = Math.floor(Math.max(0, cents(order.totalFee)) / step)
  const pointSteps = Math.floor(Math.max(0, numberOf(order.point)) / rate)
  const options: PointsOption[] = []
  for (let count = 1; count <= Math.min(feeSteps, pointSteps) + 1; count++) {
    // The first step may be worth more than the fee: it then covers all of it.
    if (count * step > due && count > 1) break
    options.push({ integral: count * rate, money: Math.min(count * step, due) / 100 })
    if (count * step > due) break
  }
  return options
}

/** Whether the points would cover more than the stay and the debts cost. */
export const isTooMuch = (order: ParkingOrder, { money }: PointsOption) =>
  difference(sumOf(order.totalFee, calculateTotalDebts(order)), money) < 0

export const getDeductionAmount = (order: ParkingOrder, points?: PointsOption) =>
  sumOf(totalOf(order.details), points?.money)

/** The amount due; below 0 for a refund. The same number is shown, compared and sent. */
export const calculateFinalAmount = (order: ParkingOrder, points?: PointsOption) =>
  difference(difference(beforePoints(order), points?.money), order.prePaid)

/** Whether the fee is missing. The deductions alone would then look like a refund. */
export const isFeeUnknown = (order: ParkingOrder) =>
  !hasAmount(order.totalFee) && calculateFinalAmount(order) < 0
