import { ReportedError } from '@/api/errors'
import { EventType, type CouponEvent } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getActiveDetails, submitInfo, type Submission } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { toPage } from '@/app/navigate'
import { useStep } from '@/composables/step'
import { tell } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { offerUse } from './dialogs'
import { isHeld, isPaid, OPEN, TAKEN, typeOf } from './events'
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

/** Merges the new state of an activity into its card. */
type Update = (event: CouponEvent, changes: CouponEvent) => unknown

/** How `useStep` finds out whether the coupon of a free activity was taken. */
export const askingForEvent = (update: Update) => ({
  note: ({ eventId, custRestNum }: CouponEvent) => ({ eventId, custRestNum }),
  async find({ note }: { note?: CouponEvent }) {
    // If a designer's link has sent the request, there is no note of its activity.
    if (!note?.eventId) return undefined
    const event = await unwrap(getActiveDetails({ eventId: note.eventId }, false))
    if (!event) return undefined
    // After a refusal this shows the reason: the activity is over, or was taken on another phone.
    update(event, event)
    // Where the member can take several, the number that is left tells. Once nobody can take any more, it is 0 for all.
    const left = Number(event.custRestNum)
    const hasFewer = left < Number(note.custRestNum) && (left > 0 || event.status === OPEN)
    return isHeld(event) || hasFewer ? event : undefined
  },
  isFree: true,
})

/** The handler for `success` of `CouponCentreGoods`: opens a paid activity, and takes a free one at once. */
export function useTakeEvent(update: Update) {
  const { submit: take } = useStep({
    on: ({ eventId = '' }: CouponEvent) => targets.couponEvent(eventId),
    ...askingForEvent(update),
    async send(event) {
      await submitEvent({ eventId: event.eventId ?? '' }, '领取中')
      return event
    },
    said: '优惠券已领取',
    async done(event) {
      if (isHeld(event)) return
      update(event, { status: TAKEN })
      if (await offerUse(typeOf(event) === EventType.Free ? '领取成功' : '抢券成功')) goToUse(event)
    },
  })

  return (event: CouponEvent) =>
    isPaid(event)
      ? toPage('/pages/coupon/coupon-centre-details/index', { query: { id: event.eventId ?? '' } })
      : take(event)
}
