import type { Payment, PaymentResponse } from './orders'
import type { Amount } from './records/result'
import { requestApi } from './request'

/* Payments other than mall orders, which `payOrder` of orders.ts pays. */

interface PaidRecord {
  paymentPrice?: Amount
  paymentType: Payment['paymentType']
  paymentWay?: string
}

/** The fee of an activity for members; `activityOrder` is the sign-up. */
export const payActivityOrder = (payment: PaidRecord & { activityOrder: object }, signal?: AbortSignal) =>
  requestApi<PaymentResponse>('/mallapi/memberactivityorder/payActivityOrder-zt', 'post', payment, { signal })

/** A power bank's deposit or rent. */
export const payPowerbank = (payment: PaidRecord & { powerbankOrder: object }, signal?: AbortSignal) =>
  requestApi<PaymentResponse>('/mallapi/powerbankorder/payPowerbankOrder', 'post', payment, { signal })
