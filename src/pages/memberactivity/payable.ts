import { attempt } from '@/api/errors'
import { memberactivityorder } from '@/api/member-activities'
import type { Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import type { PayParams } from '@/components/payment/businesses'
import { isCode, OrderStatus } from './labels'

/** For the pay panel. A sign-up that can't be read may still be due. */
export async function isPayable({ id }: PayParams) {
  const order = await attempt(unwrap(memberactivityorder(id as Id, IN_BACKGROUND)))
  return !order || isCode(order.status, OrderStatus.Unpaid)
}
