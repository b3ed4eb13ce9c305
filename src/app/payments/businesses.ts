import { payOrder, type Payment, type PaymentResponse } from '@/api/orders'
import { payActivityOrder, payPowerbank } from '@/api/payments'
import type { Amount, ApiResult, Id } from '@/api/records/result'
import { pageUrl } from '@/platform/pages'
import { partsOf, targets, type Target } from '@/store/targets'
import { hasAmount } from '@/utils/money'
import { listOf } from '@/utils/values'
import { STANDINGS, type Standing } from './standings'

/** What a host hands over to be paid; its further fields are the business's own. */
export interface PayParams {
  /** The orders to pay, or their items. */
  listOrderInfo?: { id?: Id; orderMainId?: Id; [field: string]: unknown }[]
  /** The ids of the orders, if `listOrderInfo` contains items that may lack them. They are not sent. */
  orderIds?: Id[]
  paymentPrice?: Amount
  [field: string]: unknown
}

/** What a payment can be for. With "friend", somebody else pays the buyer's order of the mall. */
export type Business =
  'mall' | 'friend' | 'coupon' | 'memberactivity' | 'powerBank' | 'locker' | 'PARK' | 'EastGatePark'

interface Payable {
  /** Names what is paid, for the steps on it. */
  target: { (id: Id): Target; all: Target }
  /** How it stands in the store, by the id in its target. */
  standing: (id: string) => Promise<Standing>
  /** Others than the buyer can pay it, so that a paid one does not say who has paid it. */
  isForOthers?: true
  /** Guests can pay it too. */
  isForGuests?: true
}

interface Rules extends Payable {
  idsOf: (order: PayParams) => Id[]
  /** Whether the buyer may ask a friend to pay, who is shown the main order. */
  friendMayPay: boolean
  /** Asks the backend for the data of a payment; undefined where the host does so. */
  ask:
    | ((
        order: PayParams,
        way: Pick<Payment, 'paymentType' | 'paymentWay'>,
        options: { dropPrice: boolean; signal: AbortSignal },
      ) => Promise<ApiResult<PaymentResponse>>)
    | undefined
  /** The result page after a successful payment; undefined where the host always goes on by itself. */
  paidPage: ((order: PayParams, paymentType?: number) => string) | undefined
  /** The page where an unpaid order can be paid later; undefined where that is the current page. */
  unpaidPage: ((orderType?: Amount | null) => string) | undefined
}

/** The orders of the mall that are paid. */
export const orderIdsOf = ({ orderIds, listOrderInfo }: PayParams) =>
  orderIds?.map(String) ?? listOf(listOrderInfo).flatMap(({ id }) => (id ? String(id) : []))

export const costsNothing = ({ paymentPrice }: PayParams) =>
  hasAmount(paymentPrice) && Number(paymentPrice) <= 0

const first = (order: PayParams, id: 'id' | 'orderMainId') => order.listOrderInfo![0][id] ?? ''

export const unpaidOrders = (orderType?: Amount | null) =>
  pageUrl('/pages/order/order-list/index', { status: 0, orderType: orderType ?? '' })

const MALL: Rules = {
  target: targets.order,
  idsOf: orderIdsOf,
  standing: STANDINGS.order,
  friendMayPay: true,
  /** Orders that are paid again go without their price. */
  ask({ paymentPrice, ...order }, way, { dropPrice, signal }) {
    return payOrder({ ...order, ...(!dropPrice && { paymentPrice }), orderIds: undefined, ...way }, signal)
  },
  paidPage: (order, paymentType) =>
    pageUrl('/pages/order/order-pay-result/index', {
      paymentPrice: order.paymentPrice ?? '',
      orderMainId: first(order, 'orderMainId'),
      paymentType,
    }),
  unpaidPage: unpaidOrders,
}

/** All that differs between the businesses. */
export const BUSINESSES: Record<Business, Rules> = {
  mall: MALL,
  friend: {
    ...MALL,
    target: targets.friendsOrder,
    idsOf: (order) => orderIdsOf(order).map((id) => `${first(order, 'orderMainId')}:${id}`),
    standing: STANDINGS.friendsOrder,
    isForOthers: true,
    friendMayPay: false,
  },
  coupon: { ...MALL, target: targets.couponOrder, standing: STANDINGS.couponOrder },
  memberactivity: {
    target: targets.activityOrder,
    idsOf: ({ id }) => [id as Id],
    standing: STANDINGS.activityOrder,
    friendMayPay: false,
    ask: (order, way, { signal }) =>
      payActivityOrder({ paymentPrice: order.paymentPrice, ...way, activityOrder: order }, signal),
    paidPage: undefined,
    unpaidPage: undefined,
  },
  powerBank: {
    target: targets.rental,
    idsOf: ({ orderNo }) => [orderNo as Id],
    standing: STANDINGS.rental,
    friendMayPay: false,
    ask: (order, way, { signal }) =>
      payPowerbank({ paymentPrice: order.paymentPrice, ...way, powerbankOrder: order }, signal),
    paidPage: undefined,
    unpaidPage: undefined,
  },
  locker: {
    target: targets.lockerOrder,
    idsOf: ({ orderId }) => [orderId as Id],
    standing: STANDINGS.lockerOrder,
    friendMayPay: false,
    ask: undefined,
    paidPage: undefined,
    unpaidPage: undefined,
  },
  PARK: {
    target: targets.parkingOrder,
    idsOf: (order) => [first(order, 'id')],
    standing: STANDINGS.parkingOrder,
    friendMayPay: false,
    ask: MALL.ask,
    paidPage: (order) => pageUrl('/pages/parkinglot/fee-success/fee-success', { id: first(order, 'id') }),
    unpaidPage: () => '/pages/parkinglot/fast-fee/fast-fee',
  },
  EastGatePark: {
    target: targets.eastgateFee,
    idsOf: orderIdsOf,
    standing: STANDINGS.eastgateFee,
    friendMayPay: false,
    ask: MALL.ask,
    paidPage: (order) =>
      pageUrl('/pages/parkinglot/eastgate/pay-success', {
        paymentPrice: costsNothing(order) ? 0 : (order.paymentPrice ?? ''),
      }),
    unpaidPage: undefined,
  },
}

/** An order of coupons that is paid by a link to it, on a page of its own. */
const COUPON_LINK: Payable = {
  target: targets.linkedCouponOrder,
  standing: STANDINGS.linkedCouponOrder,
  isForOthers: true,
  isForGuests: true,
}

/** What is paid, as the steps on it name it. */
export function targetsOf(order: PayParams, business: Business) {
  const { target, idsOf } = BUSINESSES[business]
  return idsOf(order).map(target)
}

const PAYABLE = [...Object.values(BUSINESSES), COUPON_LINK]
const payableOf = (kind: Target) => PAYABLE.find(({ target }) => target.all === kind)!

/** Asks the store how this stands. */
export function askStanding(target: Target) {
  const { kind, id } = partsOf(target)
  return payableOf(kind).standing(id)
}

export const isForOthers = (target: Target) => Boolean(payableOf(partsOf(target).kind).isForOthers)
export const isForGuests = (target: Target) => Boolean(payableOf(partsOf(target).kind).isForGuests)
