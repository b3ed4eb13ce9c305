import type { ActivityOrder } from '@/api/member-activities'

export interface TimedOrder extends ActivityOrder {
  /** The deadline for paying, in ms; 0 without one. Each response brings a new one. */
  payUntil: number
}

/** The server sends the seconds that are left, so the deadline is computed when the response arrives. */
export const withDeadline = (order: ActivityOrder): TimedOrder => ({
  ...order,
  payUntil: Number(order.outTime) > 0 ? Date.now() + Number(order.outTime) * 1000 : 0,
})
