import { ReportedError } from '@/api/errors'
import { EventType, type CouponEvent } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { submitInfo, type Submission } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { toPage } from '@/app/navigate'
import { useSubmit } from '@/composables/submit'
import { tell } from '@/platform/dialogs'
import { offerUse } from './dialogs'
import { isPaid, typeOf } from './events'
import { COUPON_ORDERS, goToUse } from './navigation'

const UNPAID_ORDER = 90001

/** Submits an activity and rejects unless it worked. A member with an unpaid order is led to the coupon orders. */
export async function submitEvent(submission: Submission, loadingText: string) {
  const response = await whileShowing(loadingText, submitInfo(submission))
  if (Number(response.code) !== UNPAID_ORDER) return unwrap(response)

  const message = response.msg || '有未支付订单，取消后在支付'
  if (await tell(message)) toPage(COUPON_ORDERS)
  throw new ReportedError(message, { code: UNPAID_ORDER })
}

/** The listener for `success` of `CouponCentreGoods`: opens a paid activity, and takes a free one at once. */
export function useTakeEvent(onTaken: (event: CouponEvent) => unknown) {
  return useSubmit(async (event: CouponEvent) => {
    const { eventId = '' } = event
    if (isPaid(event)) return toPage('/pages/coupon/coupon-centre-details/index', { query: { id: eventId } })

    await submitEvent({ eventId }, '领取中')
    onTaken(event)
    if (await offerUse(typeOf(event) === EventType.Free ? '领取成功' : '抢券成功')) goToUse(event)
  }).submit
}
