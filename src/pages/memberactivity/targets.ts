import type { ActivityOrder } from '@/api/member-activities'
import type { HandOver } from './links'

/* The names by which the steps of a sign-up know what they are done to. */

/** An activity that the member signs up for. */
export const signUpTarget = ({ activity_id: id }: HandOver) => `activity ${String(id)}`

/** The order that a sign-up makes. Its payment has the same target. */
export const orderTarget = ({ id }: Pick<ActivityOrder, 'id'>) => `activity-order ${id}`

/** Its tickets, which come back one after another. */
export const ticketsTarget = ({ id }: Pick<ActivityOrder, 'id'>) => `activity-tickets ${id}`
