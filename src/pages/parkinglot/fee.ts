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

/** The points that the member can spend: in steps of the car park's rate, up to the fee. None if nothing is due. */
export function computedIntegralOptions(order: ParkingOrder): PointsOption[] {
  const step = cents(order.pointMoney)
  const rate = numberOf(order.pointRate)
  const due = cents(beforePoints(order))
  if (step <= 0 || rate <= 0 || due <= 0 || calculateFinalAmount(order) <= 0) return []

  const count = Math.min(
    Math.floor(numberOf(order.point) / rate),
    // One step may go past the fee, into the debts.
    Math.floor(Math.max(0, cents(order.totalFee)) / step) + 1,
    // The first step may be worth more than is due: it then covers all of it.
    Math.max(1, Math.floor(due / step)),
  )
  return Array.from({ length: count }, (_, index) => ({
    integral: (index + 1) * rate,
    money: Math.min((index + 1) * step, due) / 100,
  }))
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
