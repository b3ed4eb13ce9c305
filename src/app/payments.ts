import { promiseTimeout } from '@vueuse/core'
import { attempt, unlessRefused } from '@/api/errors'
import { newestRentals, type LockerOrder } from '@/api/lockers'
import { memberactivityorder } from '@/api/member-activities'
import { orderGet } from '@/api/orders'
import { feedetail } from '@/api/parking'
import { getPowerBankHome, orderDetails, type PowerbankOrder } from '@/api/power-bank'
import { getByOrderMainId } from '@/api/prepaid'
import type { OrderInfo } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import type { CouponOrder } from '@/api/records/store-coupon'
import { IN_BACKGROUND, unwrap, type RequestOptions } from '@/api/request'
import { nopayDetail, searchpayorder } from '@/api/store-coupons'
import { showToast, tell } from '@/platform/dialogs'
import { firstPage, refreshShown, replacePage, topPage } from '@/platform/pages'
import {
  forgetMakers,
  forgetStep,
  holdTargets,
  noteSent,
  readAgain,
  sentPayments,
  sentStep,
  stepState,
  updateStep,
  type SentStep,
} from '@/store/steps'
import { partsOf, targets, type Target } from '@/store/targets'
import { getUserInfo, isAnother } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { isOff, isOn, listOf } from '@/utils/values'
import { askEastgateFee } from './car-park-caller'
import { CONFIRMING } from './unconfirmed'

/*
 * A payment is over when the buyer knows how it ended. The phone may know that before the store, which often hears of the
 * money seconds later; or the store may know it first, because the phone has ended the app while the payment app was in
 * front. Until both agree, what is being paid is not offered for payment again, and the store is asked.
 *
 *   beginPayment   nothing else can be done to the orders
 *   open           the money may move from now on, so the payment is stored
 *   succeed        the phone says that it is paid: the buyer knows
 *   settle         the phone says that it is not: the payment is forgotten
 *   close          the phone is done. Unless it was settled, the store is asked until it has heard of the money
 *
 * After 15 s without news the orders are offered again, and the store is still asked. Whoever hears of the money first
 * tells the buyer, and ends the purchase that has made the orders.
 */

/** What the store says of something that is paid: it waits for the money, it is closed without it, or it is paid. */
type Standing = 'due' | 'closed' | Paid
interface Paid {
  /** What the buyer is told, unless it is "支付成功". */
  said?: string
  /** He has to act on it, as on a door that has opened. */
  isUrgent?: boolean
}
const PAID: Paid = {}

const standing = (isDue: boolean, isClosed: boolean): Standing => (isDue ? 'due' : isClosed ? 'closed' : PAID)

/* Orders of the mall */

const CLOSED = '5'
const isClosed = ({ isPay, status }: Pick<OrderInfo, 'isPay' | 'status'>) =>
  String(status) === CLOSED && !isOn(isPay ?? undefined)

/** Whether the store's record still asks for the money. */
export const isDue = ({ isPay, status }: Pick<OrderInfo, 'isPay' | 'status'>) =>
  isOff(isPay ?? undefined) && !status

/** The same of an order that a friend was asked to pay: he is told its status alone. */
export const isDueForFriend = ({ status }: Pick<OrderInfo, 'status'>) => !status || isOff(status)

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
  return Number(depositPaid) > 0 ? 'paid' : 'due'
}

/** The same of an order that may be gone: one that can't be read has begun if it is among the running rentals. */
export async function askRental(id: Id, options = IN_BACKGROUND): Promise<RentalStanding | 'gone'> {
  let isGone = false
  const reading = unlessRefused(unwrap(orderDetails(String(id), IN_BACKGROUND)))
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

/** The same for an order of coupons. */
export const isCouponOrderDue = ({ orderStatus }: Pick<CouponOrder, 'orderStatus'>) =>
  ['N', 'P'].includes(orderStatus ?? '')
const CANCELLED_COUPONS = ['C', 'A', 'AA']

/* Member activities: cancelled, and refunded */
const CANCELLED_SIGN_UPS = ['4', '5']

/** For each kind of target that can be paid: how the store's record stands. One that is gone is closed. */
const STANDINGS: Record<Target, (id: string) => Promise<Standing>> = {
  async [targets.order.all](id) {
    const order = await unwrap(orderGet(id, IN_BACKGROUND))
    return order ? standing(isDue(order), isClosed(order)) : 'closed'
  },
  async [targets.friendsOrder.all](key) {
    const [orderMainId, id] = key.split(':')
    const orders = listOf(await unwrap(getByOrderMainId(orderMainId, IN_BACKGROUND)))
    const order = orders.find((other) => String(other.id) === id)
    return order ? standing(isDueForFriend(order), String(order.status) === CLOSED) : 'closed'
  },
  [targets.rental.all]: async (id) => RENTAL_STANDINGS[await askRental(id)],
  async [targets.lockerOrder.all](id) {
    const rental = await findLockerOrder(id, IN_BACKGROUND)
    if (!rental) return 'closed'
    return isBagInBox(rental) ? 'due' : { said: doorWords(rental.number), isUrgent: true }
  },
  async [targets.parkingOrder.all](id) {
    const order = await unwrap(feedetail({ channel: 'QINGHE', orderId: id }, IN_BACKGROUND))
    return order ? standing(order.orderStatus === 'N', order.orderStatus !== 'Y') : 'closed'
  },
  /** The car park refuses to tell the fee of a stay that is paid, by a code of its own: any other rejects here. */
  async [targets.eastgateStay.all](orderNo) {
    const { data: fee } = await askEastgateFee(orderNo, IN_BACKGROUND)
    return standing(Number(fee?.payRequest?.paymentPrice) > 0, false)
  },
  async [targets.activityOrder.all](id) {
    const order = await unwrap(memberactivityorder(id, IN_BACKGROUND))
    return order ? standing(isOff(order.status), CANCELLED_SIGN_UPS.includes(String(order.status))) : 'closed'
  },
  async [targets.couponOrder.all](id) {
    const order = await unwrap(nopayDetail(id, IN_BACKGROUND))
    return order
      ? standing(isCouponOrderDue(order), CANCELLED_COUPONS.includes(order.orderStatus ?? ''))
      : 'closed'
  },
  /** Whoever has the link is only told what is still to be paid. */
  async [targets.linkedCouponOrder.all](orderId) {
    const order = await unlessRefused(
      unwrap(searchpayorder({ channel: 'TENANT', custId: '0', orderId }, IN_BACKGROUND)),
    )
    return standing(Boolean(order?.payRequest), false)
  },
}

/** Anybody can pay them, also a guest. */
const FOR_ALL = [targets.linkedCouponOrder.all]

/** What is stored of a payment with the step on each of its targets. */
interface Payment {
  /** All that it pays. */
  targets: Target[]
  /** The page that it is made on, and the one that follows it. */
  from?: string
  next?: string
  /** No money is asked for: the user is asked for his pay score. */
  isPayScore?: boolean
  /** The buyer knows that it went through; the store may not know yet. */
  isTold?: boolean
}

function paymentOf(target: Target): Payment | undefined {
  const sent = sentStep(target)
  return sent?.resolver === 'payment' ? (sent.note as Payment) : undefined
}

/** What the user waits for while this is `confirming`. */
export const confirmingWords = (target: Target) =>
  paymentOf(target)?.isPayScore ? '支付分授权结果确认中' : CONFIRMING

/** He is told once. Whatever the payment was for has ended with it. */
function noteTold({ targets }: Payment) {
  for (const target of targets) {
    const payment = paymentOf(target)
    if (payment) updateStep(target, { note: { ...payment, isTold: true } })
    forgetMakers(target)
  }
}

/** Payments that this run of the app has begun. It was ended during all others. */
const begunHere = new Set<Target>()

/** Tells the buyer that he has paid, wherever he is, and leads on from the page that he paid on. */
function announce({ from, next }: Payment, { said = '支付成功', isUrgent }: Paid, isFromBefore: boolean) {
  const page = topPage.value
  const hasLedOn = Boolean(page && next && page.fullPath === from && replacePage(page, next))
  // A toast would be lost in the app's start.
  if (!hasLedOn && (isUrgent || isFromBefore)) void tell(said)
  else void showToast(hasLedOn ? '支付成功' : said, { icon: 'success' })
  refreshShown()
}

const SECOND = 1000
/** Pauses between the questions; the last one repeats. */
const PAUSES = [1, 1, 2, 2, 3, 5, 10, 30].map((seconds) => seconds * SECOND)
/** How long the store may take to hear of a payment that nobody knows the result of, before it is offered again. */
const TIMEOUT = 15 * SECOND

/** The payments that the store is being asked about, by when they were made. Another one for the same is asked about anew. */
const asking = new Map<Target, number>()

/** Asks until the store has heard of the payment, or nothing is to be paid any more. */
async function confirm(target: Target) {
  const { at, isOverdue } = sentStep(target) ?? {}
  if (at === undefined || asking.get(target) === at) return
  asking.set(target, at)
  const { kind, id } = partsOf(target)
  const mayAsk = () => isUserLogin() || FOR_ALL.includes(kind)
  const current = () => (mayAsk() && sentStep(target)?.at === at ? paymentOf(target) : undefined)
  const isFromBefore = !begunHere.has(target)
  try {
    await firstPage
    void promiseTimeout(TIMEOUT).then(() => current() && offerAgain(target))
    for (let turn = 0; current(); turn++) {
      const answer = await attempt(STANDINGS[kind](id))
      const payment = current()
      if (payment && answer && answer !== 'due') return end(target, payment, answer, isFromBefore)
      const isNews = turn === 0 && isFromBefore && !isOverdue && !payment?.isTold
      if (payment && isNews) void showToast(confirmingWords(target))
      await promiseTimeout(PAUSES[Math.min(turn, PAUSES.length - 1)])
    }
  } finally {
    if (asking.get(target) === at) asking.delete(target)
  }
}

/** Unless the buyer knows that he has paid. The money may still come, so the store is asked further on. */
function offerAgain(target: Target) {
  if (paymentOf(target)?.isTold || sentStep(target)?.isOverdue) return
  updateStep(target, { isOverdue: true })
  void readAgain(target)
}

function end(target: Target, payment: Payment, answer: 'closed' | Paid, isFromBefore: boolean) {
  if (answer !== 'closed' && !payment.isTold) {
    noteTold(payment)
    announce(payment, answer, isFromBefore)
  }
  forgetStep(target)
  void readAgain(target)
}

/** Goes on asking for all payments that the store has not heard of, those of an earlier run too. */
export const confirmPayments = () =>
  sentPayments().forEach((target) => {
    if (stepState(target) !== 'pending') void confirm(target)
  })

/**
 * Lets the targets rest while they are paid. Returns nothing when a step is on its way there already. `from` is the page
 * that it is made on, `next` the one that follows: the app may be ended meanwhile.
 */
export function beginPayment(targets: Target[], about: Pick<Payment, 'from' | 'next' | 'isPayScore'> = {}) {
  if (targets.some((target) => stepState(target) !== 'free')) return undefined
  const user = getUserInfo()?.id
  /** By target, the payment that was given up before this one. The store may still hear of it. */
  let earlier: [Target, SentStep | undefined][] = []
  const release = holdTargets(targets)
  let isClosed = false
  let isSettled = false

  /** Call it before the money may move. */
  function open() {
    earlier = targets.map((target) => [target, sentStep(target)])
    for (const target of targets) {
      begunHere.add(target)
      noteSent(target, { resolver: 'payment', note: { targets, ...about } satisfies Payment })
    }
  }

  return {
    open,
    /**
     * The provider reports it, maybe long after `close`, or after it has called the payment off. Returns whether the buyer
     * does not know yet.
     */
    succeed() {
      if (isAnother(user)) return false
      if (isSettled) open()
      const payment = targets.map(paymentOf).find((one) => one && !one.isTold)
      if (payment) noteTold(payment)
      if (isClosed) confirmPayments()
      return payment !== undefined
    },
    /** Nothing was paid, or the record tells all. */
    settle() {
      isSettled = true
      earlier.forEach(([target, sent]) => (sent ? noteSent(target, sent) : forgetStep(target)))
    },
    close() {
      isClosed = true
      void release().then(confirmPayments)
    },
  }
}
