import { asksForLogin, attempt, isRefusal, unlessRefused, type ReportedError } from '@/api/errors'
import { newestRentals, type LockerOrder } from '@/api/lockers'
import { memberactivityorder } from '@/api/member-activities'
import { orderGet } from '@/api/orders'
import { feedetail } from '@/api/parking'
import { getPowerBankHome, orderDetails, type PowerbankOrder } from '@/api/power-bank'
import { getByOrderMainId } from '@/api/prepaid'
import { isClosed, Status, type OrderInfo } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import type { CouponOrder } from '@/api/records/store-coupon'
import { IN_BACKGROUND, unwrap, type RequestOptions } from '@/api/request'
import { nopayDetail, searchpayorder } from '@/api/store-coupons'
import { readStorage } from '@/platform/storage'
import { isUserLogin } from '@/utils/login'
import { isOff, isOn, listOf } from '@/utils/values'
import { askEastgateFee } from '../car-park-caller'

/* How the orders of each business stand: whether one waits for its money, is paid, or came to nothing. */

/** What the store says of something that is to be paid. */
export type Standing =
  /** It waits for the money. */
  | 'due'
  /** It is closed without it. */
  | 'closed'
  /** Nothing is due any more, but the store does not tell this user whether the order is paid or cancelled. */
  | 'over'
  | Paid

export interface Paid {
  /** What the buyer is told, unless it is "支付成功". */
  said?: string
  /** The buyer has to act on it, as on a door that has opened. */
  isUrgent?: boolean
}
const PAID: Paid = {}

/** A state that this app doesn't know, as a newer store may have some, doesn't tell whether it is paid. */
const standing = (isDue: boolean, isPaid: boolean, isClosed = false): Standing =>
  isDue ? 'due' : isPaid ? PAID : isClosed ? 'closed' : 'over'

/* Orders of the mall */

/** Whether an order waits for its money, by its status alone, "0" or none: a friend who is to pay it sees no more. */
export const isDueForFriend = ({ status }: Pick<OrderInfo, 'status'>) => !status || isOff(status)

/** Whether the store's record still asks for the money. The rows of a list may leave `isPay` out. */
export const isDue = ({ isPay, status }: Pick<OrderInfo, 'isPay' | 'status'>) =>
  !isOn(isPay ?? undefined) && isDueForFriend({ status })

const UNDER_WAY: string[] = [Status.Paid, Status.Shipped, Status.Received, Status.Finished]
const isUnderWay = ({ status }: OrderInfo) => UNDER_WAY.includes(String(status))

/* Power banks */

const GRANTED = '7'

/**
 * It waits for a deposit or for the user's pay score; the deposit has arrived, but the cabinet has given nothing yet; it
 * has begun; it came to nothing, and the deposit went back.
 */
type RentalStanding = 'due' | 'paid' | 'begun' | 'refunded'

export function rentalStanding({
  status,
  rentStatus,
  depositPaid,
  refundDeposit,
}: PowerbankOrder): RentalStanding {
  if (String(status) === GRANTED || Number(rentStatus)) return 'begun'
  if (Number(refundDeposit) > 0) return 'refunded'
  return Number(depositPaid) > 0 && !readStorage('namesUnpaidDeposits') ? 'paid' : 'due'
}

/** Asks how a rental stands that may be gone. One that can't be read has begun if it is among the running rentals. */
export async function askRental(id: Id, options = IN_BACKGROUND): Promise<RentalStanding | 'gone'> {
  let isGone = false
  const reading = unwrap(orderDetails(String(id), IN_BACKGROUND)).catch((error: ReportedError) => {
    // A server in trouble may refuse by an HTTP error. That tells nothing of the order.
    if (!isRefusal(error) || asksForLogin(error) || error.cause) throw error
    return undefined
  })
  const order = await attempt(reading.then((found) => ((isGone = !found), found)))
  if (order) return rentalStanding(order)
  const home = await unwrap(getPowerBankHome(options))
  if (listOf(home?.powerOrderVos).some(({ orderNo }) => orderNo === String(id))) return 'begun'
  return isGone ? 'gone' : 'due'
}

const RENTAL_STANDINGS: Record<RentalStanding | 'gone', Standing> = {
  due: 'due',
  gone: 'closed',
  begun: { said: '充电宝租借成功', isUrgent: true },
  paid: { said: '押金已支付，请留意充电宝是否弹出', isUrgent: true },
  refunded: { said: '押金已退还，本次租借未成功', isUrgent: true },
}

/* Lockers */

const STORED = 0
const TO_BE_PAID = 3
/** A bag is still in its box, or its fee is open. */
export const isBagInBox = ({ orderType }: Pick<LockerOrder, 'orderType'>) =>
  orderType != null && [STORED, TO_BE_PAID].includes(Number(orderType))
export const isTakenBack = ({ orderType }: Pick<LockerOrder, 'orderType'>) =>
  [1, 2, 4].includes(Number(orderType))

export const doorWords = (box?: string | number) => `${box ?? ''}号柜门已开，请拿好物品`

const RECENT_RENTALS = 50
/** A rental by its id. The server tells of it in the list alone. */
async function findLockerOrder(id: Id, options?: RequestOptions) {
  const recent = listOf((await unwrap(newestRentals(RECENT_RENTALS, options)))?.records)
  return recent.find((rental) => String(rental.id) === String(id))
}
export async function isLockerDue(id: Id, options?: RequestOptions) {
  const rental = await findLockerOrder(id, options)
  return rental !== undefined && isBagInBox(rental)
}

/* Coupons */

/** Whether an order of coupons still asks for the money. */
export const isCouponOrderDue = ({ orderStatus }: Pick<CouponOrder, 'orderStatus'>) =>
  ['N', 'P'].includes(orderStatus ?? '')
const CANCELLED_COUPONS = ['C', 'A', 'AA']
const isCouponOrderCancelled = ({ orderStatus }: CouponOrder) => CANCELLED_COUPONS.includes(orderStatus ?? '')
/** Completed, or refunded since. */
const PAID_COUPONS = ['Y', 'R', 'T', 'E', 'F']
const isCouponOrderPaid = ({ orderStatus }: CouponOrder) => PAID_COUPONS.includes(orderStatus ?? '')

/* Member activities: signed up, attended and ended; cancelled, and refunded */
const PAID_SIGN_UPS = ['1', '2', '3']
const CANCELLED_SIGN_UPS = ['4', '5']

/* Car parks: the code by which they refuse to tell the fee of a stay that is paid */
const NOTHING_DUE = 90002

/** For each kind of what can be paid: how the store's record stands. One that is gone is closed. */
export const STANDINGS = {
  async order(id) {
    const order = await unwrap(orderGet(id, IN_BACKGROUND))
    if (!order) return 'closed'
    return standing(isDue(order), isOn(order.isPay ?? undefined) || isUnderWay(order), isClosed(order))
  },
  async friendsOrder(key) {
    const [orderMainId, id] = key.split(':')
    const orders = listOf(await unwrap(getByOrderMainId(orderMainId, IN_BACKGROUND)))
    const order = orders.find((other) => String(other.id) === id)
    return order ? standing(isDueForFriend(order), isUnderWay(order), isClosed(order)) : 'closed'
  },
  rental: async (id) => RENTAL_STANDINGS[await askRental(id)],
  async lockerOrder(id) {
    const rental = await findLockerOrder(id, IN_BACKGROUND)
    if (!rental) return 'closed'
    if (isTakenBack(rental)) return { said: doorWords(rental.number), isUrgent: true }
    return isBagInBox(rental) ? 'due' : 'over'
  },
  async parkingOrder(id) {
    const order = await unwrap(feedetail({ channel: 'QINGHE', orderId: id }, IN_BACKGROUND))
    return order ? standing(order.orderStatus === 'N', order.orderStatus === 'Y', true) : 'closed'
  },
  async eastgateFee(key) {
    const [orderNo, paidBefore] = key.split(':')
    const response = await askEastgateFee(orderNo, IN_BACKGROUND)
    const fee = Number(response.code) === NOTHING_DUE ? undefined : await unwrap(response)
    // A car that stays on after it was paid owes a new fee.
    const isPaid = Number(fee?.preAmount) > Number(paidBefore)
    return standing(!isPaid && Number(fee?.payRequest?.paymentPrice) > 0, true)
  },
  async activityOrder(id) {
    const order = await unwrap(memberactivityorder(id, IN_BACKGROUND))
    if (!order) return 'closed'
    const status = String(order.status)
    return standing(isOff(status), PAID_SIGN_UPS.includes(status), CANCELLED_SIGN_UPS.includes(status))
  },
  async couponOrder(id) {
    const order = await unwrap(nopayDetail(id, IN_BACKGROUND))
    if (!order) return 'closed'
    return standing(isCouponOrderDue(order), isCouponOrderPaid(order), isCouponOrderCancelled(order))
  },
  /** By the link alone, the store only tells what is still to be paid. The order's own record is for its buyer. */
  async linkedCouponOrder(orderId) {
    const request = { channel: 'TENANT', custId: '0', orderId } as const
    const bill = await unlessRefused(unwrap(searchpayorder(request, IN_BACKGROUND)))
    if (bill?.payRequest) return 'due'
    const order = isUserLogin() && (await unlessRefused(unwrap(nopayDetail(orderId, IN_BACKGROUND))))
    return order && isCouponOrderPaid(order) ? PAID : 'over'
  },
} satisfies Record<string, (id: string) => Promise<Standing>>
