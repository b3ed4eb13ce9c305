import { payOrder, type Payment, type PaymentResponse } from '@/api/orders'
import { payActivityOrder, payPowerbank } from '@/api/payments'
import type { Amount, ApiResult, Id } from '@/api/records/result'
import { pageUrl } from '@/platform/pages'
import { partsOf, targets, type Target } from '@/store/targets'
import { hasAmount } from '@/utils/money'
import { listOf } from '@/utils/values'
import { STANDINGS } from './standings'

/** What a host hands over to be paid; its further fields are the business's own. */
export interface PayParams {
  /** The orders to pay, or their items. */
  listOrderInfo?: { id?: Id; orderMainId?: Id; orderNo?: string }[]
  /** The ids of the orders, if `listOrderInfo` contains items that may lack them. They are not sent. */
  orderIds?: Id[]
  paymentPrice?: Amount
  [field: string]: unknown
}

/** What a payment can be for. With "friend", somebody else pays the buyer's order of the mall. */
export type Business =
  'mall' | 'friend' | 'coupon' | 'memberactivity' | 'powerBank' | 'locker' | 'PARK' | 'EastGatePark'

/** What can be paid, by its name in `targets` and `STANDINGS`. */
type Payable = keyof typeof STANDINGS

interface Rules {
  pays: Payable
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

const first = (order: PayParams, id: 'id' | 'orderMainId') => order.listOrderInfo?.[0]?.[id] ?? ''

export const unpaidOrders = (orderType?: Amount | null) =>
  pageUrl('/pages/order/order-list/index', { status: 0, orderType: orderType ?? '' })

const MALL: Rules = {
  pays: 'order',
  idsOf: orderIdsOf,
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
    pays: 'friendsOrder',
    idsOf: (order) => orderIdsOf(order).map((id) => `${first(order, 'orderMainId')}:${id}`),
    friendMayPay: false,
  },
  coupon: { ...MALL, pays: 'couponOrder' },
  memberactivity: {
    pays: 'activityOrder',
    idsOf: ({ id }) => [id as Id],
    friendMayPay: false,
    ask: (order, way, { signal }) =>
      payActivityOrder({ paymentPrice: order.paymentPrice, ...way, activityOrder: order }, signal),
    paidPage: undefined,
    unpaidPage: undefined,
  },
  powerBank: {
    pays: 'rental',
    idsOf: ({ orderNo }) => [orderNo as Id],
    friendMayPay: false,
    ask: (order, way, { signal }) =>
      payPowerbank({ paymentPrice: order.paymentPrice, ...way, powerbankOrder: order }, signal),
    paidPage: undefined,
    unpaidPage: undefined,
  },
  locker: {
    pays: 'lockerOrder',
    idsOf: ({ orderId }) => [orderId as Id],
    friendMayPay: false,
    ask: undefined,
    paidPage: undefined,
    unpaidPage: undefined,
  },
  PARK: {
    pays: 'parkingOrder',
    idsOf: (order) => [first(order, 'id')],
    friendMayPay: false,
    ask: MALL.ask,
    paidPage: (order) => pageUrl('/pages/parkinglot/fee-success/fee-success', { id: first(order, 'id') }),
    unpaidPage: () => '/pages/parkinglot/fast-fee/fast-fee',
  },
  EastGatePark: {
    pays: 'eastgateFee',
    idsOf: orderIdsOf,
    friendMayPay: false,
    ask: MALL.ask,
    paidPage: (order) =>
      pageUrl('/pages/parkinglot/eastgate/pay-success', {
        paymentPrice: costsNothing(order) ? 0 : (order.paymentPrice ?? ''),
      }),
    unpaidPage: undefined,
  },
}

/** What is paid, as the steps on it name it. */
export function targetsOf(order: PayParams, business: Business) {
  const { pays, idsOf } = BUSINESSES[business]
  return idsOf(order).map(targets[pays])
}

const isOf = (target: Target, payable: Payable) => partsOf(target).kind === targets[payable].all

/** Asks the store how this stands. */
export function askStanding(target: Target) {
  const payable = (Object.keys(STANDINGS) as Payable[]).find((name) => isOf(target, name))!
  return STANDINGS[payable](partsOf(target).id)
}

/** Guests can pay it too: an order of coupons, by a link to it. */
export const isForGuests = (target: Target) => isOf(target, 'linkedCouponOrder')
/** Others than the buyer can pay it, so that a paid one does not say who has paid it. */
export const isForOthers = (target: Target) => isOf(target, 'friendsOrder') || isForGuests(target)
