import { parkPayOrder, paysubmit, type ParkingOrder } from '@/api/parking'
import type { PayRequest } from '@/api/records/coupon'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { caller, contact } from '@/app/car-park-caller'
import type { PayParams } from '@/app/payments/businesses'
import { pageUrl } from '@/platform/pages'
import { listOf } from '@/utils/values'

/** How an order is settled. */
export interface Settlement {
  orderId: Id
  costPoints: Amount
  costPointMoney: Amount
  /** Below 0 for a refund. */
  costMoney: Amount
  /** 1 leaves the rest to ETC, 0 says that nothing is due; left out when money is paid. */
  isETC?: 0 | 1
}

/** Resolves with the whole response, so the caller must check its code. */
export const sendSettlement = (settlement: Settlement) =>
  paysubmit({ ...contact(), channel: 'QINGHE', ...settlement })

/** Submits an order that is paid with money; what the payment component then takes. */
export async function submitForPayment(
  settlement: Settlement,
  { paymentPrice, store }: { paymentPrice: Amount; store?: string },
): Promise<PayParams | undefined> {
  const response = await unwrap(sendSettlement(settlement))
  if (!response) return undefined
  const { businessCode, expireSeconds } = response.payRequest ?? {}
  const order = { id: settlement.orderId, name: '停车缴费', paymentPrice, quantity: 1 }
  return {
    expiredTime: expireSeconds,
    paymentPrice,
    listOrderInfo: [order],
    paymentType: '1',
    businessType: 'PARK',
    businessCode: store || businessCode,
    ...contact(),
  }
}

/** The payment of an order that was submitted before. */
export async function paymentOf({ orderId }: ParkingOrder): Promise<PayParams | undefined> {
  const { channel, custId } = caller()
  const response = await unwrap(parkPayOrder({ channel, custId, orderId }))
  const payRequest = response?.payRequest as (PayRequest & PayParams) | null | undefined
  if (!payRequest) return undefined
  const orders = listOf(payRequest.listOrderInfo)
  // The result page is found by the order's id.
  const listOrderInfo = orders.length ? orders : [{ id: orderId }]
  return { ...payRequest, listOrderInfo, orderId, expiredTime: payRequest.expireSeconds }
}

export const resultPage = (id: Id, options: { store?: string; isETC?: 1; parkFeePic?: string }) =>
  pageUrl('/pages/parkinglot/fee-success/fee-success', { id, ...options })

export const detailPage = (item: Id) => pageUrl('/pages/parkinglot/fee-detail/fee-detail', { item })
