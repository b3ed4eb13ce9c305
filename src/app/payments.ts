import { attempt, isRefusal, unlessRefused } from '@/api/errors'
import { newestRentals, type LockerOrder } from '@/api/lockers'
import { memberactivityorder } from '@/api/member-activities'
import { orderGet } from '@/api/orders'
import { feedetail, type ParkingOrder } from '@/api/parking'
import { getPowerBankHome, orderDetails, type PowerbankOrder } from '@/api/power-bank'
import { getByOrderMainId } from '@/api/prepaid'
import type { OrderInfo } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import type { CouponOrder } from '@/api/records/store-coupon'
import { IN_BACKGROUND, unwrap, type RequestOptions } from '@/api/request'
import { nopayDetail } from '@/api/store-coupons'
import {
  forgetStep,
  holdTargets,
  isConfirming,
  isOnItsWay,
  noteSent,
  readAgain,
  sentPayments,
  sentStep,
  type Target,
} from '@/store/steps'
import { isUserLogin } from '@/utils/login'
import { isOff, listOf } from '@/utils/values'
import { askEastgateFee } from './car-park-caller'

/*
 * The phone knows first that a payment has gone through; the store often hears of it seconds later. Until then its
 * record says "unpaid", and the same order must not be offered for payment again.
 */

/**
 * What is known of a payment: the provider has reported it; nobody knows, so that the store's record decides after a
 * while; or the record tells all.
 */
type PaymentResult = 'paid' | 'unknown' | 'settled'

/** An order of the mall, as the steps on it, on its payment and on its refunds name it. */
export const orderTarget = ({ id }: Pick<OrderInfo, 'id'>): Target => `order ${id}`

/** Whether the store's record still asks for the money. */
export const isDue = ({ isPay, status }: Pick<OrderInfo, 'isPay' | 'status'>) =>
  isOff(isPay ?? undefined) && !status

/** The same of an order that a friend was asked to pay: he is told its status alone. */
export const isDueForFriend = ({ status }: Pick<OrderInfo, 'status'>) => !status || isOff(status)

const GRANTED = '7'

/** Whether the power bank is still in its cabinet, waiting for a deposit or for the user's pay score. */
export const isUnbegun = ({ status, rentStatus }: PowerbankOrder) =>
  String(status) !== GRANTED && !Number(rentStatus)

/** The same of an order that may be gone: one that can't be read has begun if it is among the running rentals. */
export async function isRentalDue(id: Id, options = IN_BACKGROUND) {
  const order = await attempt(unwrap(orderDetails(String(id), IN_BACKGROUND)))
  if (order) return isUnbegun(order)
  const home = await unwrap(getPowerBankHome(options))
  return !listOf(home?.powerOrderVos).some(({ orderNo }) => orderNo === String(id))
}

const STORED = 0
const TO_BE_PAID = 3
/** A bag is still in its box, or its fee is open. */
export const isBagInBox = ({ orderType }: Pick<LockerOrder, 'orderType'>) =>
  orderType != null && [STORED, TO_BE_PAID].includes(Number(orderType))

const RECENT_RENTALS = 50
/** The same of a rental by its id. The server tells of it in the list alone. */
export async function isLockerDue(id: Id, options?: RequestOptions) {
  const recent = listOf((await unwrap(newestRentals(RECENT_RENTALS, options)))?.records)
  return recent.some((rental) => String(rental.id) === String(id) && isBagInBox(rental))
}

/** The same for an order of coupons. */
export const isCouponOrderDue = ({ orderStatus }: Pick<CouponOrder, 'orderStatus'>) =>
  ['N', 'P'].includes(orderStatus ?? '')

/** A parking order, as the steps on it and its payment name it, and a stay in the eastgate store's car park. */
export const parkingTarget = ({ orderId }: Pick<ParkingOrder, 'orderId'>): Target =>
  `parking-order ${orderId}`
export const eastgateTarget = (orderNo: Id): Target => `eastgate-stay ${orderNo}`

/** The car park refuses to tell the fee of a stay that is paid. */
async function isEastgateDue(orderNo: Id) {
  const fee = await unlessRefused(unwrap(askEastgateFee(String(orderNo), { quiet: true })))
  return Number(fee?.payRequest?.paymentPrice) > 0
}

/** For each kind of order that can be paid: whether the store still waits for the money. */
const IS_DUE: Record<string, (id: Id) => Promise<boolean>> = {
  order: async (id) => isDue(await unwrap(orderGet(id, { quiet: true }))),
  async purchase(key) {
    const [orderMainId, id] = String(key).split(':')
    const orders = listOf(await unwrap(getByOrderMainId(orderMainId, IN_BACKGROUND)))
    return orders.some((order) => String(order.id) === id && isDueForFriend(order))
  },
  rental: (id) => isRentalDue(id),
  'locker-order': (id) => isLockerDue(id, IN_BACKGROUND),
  async 'parking-order'(orderId) {
    const order = await unwrap(feedetail({ channel: 'QINGHE', orderId }, IN_BACKGROUND))
    return order?.orderStatus === 'N'
  },
  'eastgate-stay': isEastgateDue,
  'activity-order': async (id) => isOff((await unwrap(memberactivityorder(id, IN_BACKGROUND)))?.status),
  'coupon-order': async (id) => isCouponOrderDue((await unwrap(nopayDetail(id, IN_BACKGROUND))) ?? {}),
}

const SECOND = 1000
/** Pauses between the questions; the last one repeats. */
const PAUSES = [1, 1, 2, 2, 3, 5, 10, 30].map((seconds) => seconds * SECOND)
/** How long the store may take to hear of a payment that nobody knows the result of. */
const TIMEOUT = 15 * SECOND

const pause = (turn: number) =>
  new Promise((resolve) => setTimeout(resolve, PAUSES[Math.min(turn, PAUSES.length - 1)]))

const confirming = new Set<Target>()

/** Asks until the store has heard of the payment. */
async function confirm(target: Target) {
  if (confirming.has(target)) return
  confirming.add(target)
  const [kind, id] = target.split(' ')
  const begun = Date.now()
  try {
    for (let turn = 0; isUserLogin(); turn++) {
      const sent = sentStep(target)
      if (sent?.resolver !== 'payment') return
      const due = await attempt(IS_DUE[kind](id))
      const isGivenUp = due && sent.note !== 'paid' && Date.now() - begun > TIMEOUT
      if (due === false || isGivenUp) {
        forgetStep(target)
        return void readAgain(target)
      }
      await pause(turn)
    }
  } finally {
    confirming.delete(target)
  }
}

/** Goes on asking for all payments that the store has not heard of, those of an earlier run too. */
export const confirmPayments = () =>
  sentPayments()
    .filter(isConfirming)
    .forEach((target) => void confirm(target))

/**
 * Lets the targets rest while they are paid. Returns nothing when a step is on its way there already. `note` keeps what
 * is known of the payment until the store knows it too; it may be called after `close`.
 */
export function beginPayment(targets: Target[]) {
  if (targets.some(isOnItsWay)) return undefined
  const release = holdTargets(targets)
  let isClosed = false

  function note(result: PaymentResult) {
    for (const target of targets) {
      if (result === 'settled') forgetStep(target)
      else noteSent(target, { resolver: 'payment', note: result })
    }
    if (isClosed) confirmPayments()
  }

  return {
    note,
    /** For a request that pays by itself. */
    followRequest(request: Promise<unknown>) {
      note('unknown')
      void request.then(
        () => note('settled'),
        (error) => isRefusal(error) && note('settled'),
      )
    },
    close() {
      isClosed = true
      void release().then(confirmPayments)
    },
  }
}
