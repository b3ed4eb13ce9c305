import type { ActivityOrder } from '@/api/member-activities'

export interface TimedOrder extends ActivityOrder {
  /** When the time to pay is over, in ms; 0 without such a time. It is new with each response. */
  payUntil: number
}

/** The server sends the seconds that are left, which are only true now. */
export const withDeadline = (order: ActivityOrder): TimedOrder => ({
  ...order,
  payUntil: Number(order.outTime) > 0 ? Date.now() + Number(order.outTime) * 1000 : 0,
})
