import type { ActivityOrder } from '@/api/member-activities'
import type { CouponBaseData } from '@/api/records/store-coupon'
import { yuan } from '@/utils/money'
import { imgUrl } from '@/utils/pictures'
import { listOf } from '@/utils/values'
import { isAsked, usableTickets } from '../fees'
import { isCode, isFree, methodLabel, OrderStatus } from '../labels'

/** What the staff's scanner reads off a ticket that is still good. */
export const codeText = ({ id, status }: ActivityOrder) =>
  isCode(status, OrderStatus.SignedUp) ? `/pages/mall/memberactivityinfo/off?id=${id}` : ''

const STAMPS: Record<string, string | undefined> = {
  2: 'live/icon_2.png',
  3: 'live/icon_3.png',
  4: 'live/icon_4.png',
  5: 'live/icon_4.png',
}

/** What stands in place of the code once the ticket is used or void. */
export function stampOf({ status }: ActivityOrder) {
  const stamp = STAMPS[String(status)]
  return stamp && imgUrl(stamp)
}

/** The last store of that code counts. */
export const storeName = (dictionaries: CouponBaseData[] | null | undefined, code?: string) =>
  listOf(dictionaries)
    .filter(({ typeName }) => typeName === 'appmkt')
    .flatMap(({ records }) => listOf(records))
    .filter((record) => String(record.code) === String(code))
    .at(-1)?.name ?? ''

export const isRefundable = ({ status, memberActivityInfo }: ActivityOrder) =>
  isCode(status, OrderStatus.SignedUp, OrderStatus.Ended) && !isFree(memberActivityInfo?.registrationMethod)

/** The lines of the ticket. What was refunded takes the place of what was paid. */
export function factsOf(order: ActivityOrder) {
  const activity = order.memberActivityInfo
  const isRefunded = isCode(order.status, OrderStatus.Refunded)
  const price = isRefunded ? order.hasRefundPrice : order.paymentPrice
  return {
    '订单编码：': order.id,
    '下单时间：': order.createTime,
    '购 票 人：': order.name,
    '手 机 号：': order.phone,
    '参与场次：': order.memberActivitySessions,
    ...(activity && { '报名方式：': methodLabel(activity.registrationMethod) }),
    ...(!isFree(activity?.registrationMethod) && {
      '使用积分：': isRefunded ? order.hasRefundPoints : order.paymentPoints,
      '付款金额：': yuan(isAsked(price) ? price : 0, '￥'),
    }),
    '门票数量：': usableTickets(order),
  }
}
