import type { OfflineCoupon } from '@/api/records/store-coupon'
import { dateFormat, readDate, type Moment } from '@/utils/date'
import { listOf } from '@/utils/values'

const monthOf = (date: Moment) => dateFormat(date, 'yyyy-MM')

/** A coupon that ends in a month before it starts belongs to no month. */
export const hasMonth = ({ effDate, expDate }: OfflineCoupon) =>
  !readDate(effDate) || !readDate(expDate) || monthOf(expDate) >= monthOf(effDate)

/** The server may repeat a row within one page. */
export const withoutRepeatedRows = (page: OfflineCoupon[] | null | undefined) =>
  listOf(page).filter(
    ({ rowNo }, index, rows) => rowNo == null || rows.findIndex((row) => row.rowNo === rowNo) === index,
  )

/** Usable coupons are grouped under the current month, future ones under the month they start in. */
export function categorizeCouponsByMonth(coupons: OfflineCoupon[], now = Date.now()) {
  const titleOf = ({ effDate }: OfflineCoupon) => monthOf(readDate(effDate)?.isAfter(now) ? effDate : now)
  return [...new Set(coupons.map(titleOf))]
    .sort()
    .map((title) => ({ title, coupons: coupons.filter((coupon) => titleOf(coupon) === title) }))
}
