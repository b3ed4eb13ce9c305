import type { CouponUser } from '@/api/records/coupon'
import type { Id } from '@/api/records/result'
import { couponTarget, findCopy, receiveCopy } from '@/app/coupon-steps'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { isRunning, whenIdle } from '@/store/steps'

/** Receives a mall coupon, of which a user holds one copy at a time. `onReceived` gets that copy. */
export function useReceiving(couponId: Id, onReceived: (copy: CouponUser) => unknown = () => {}) {
  return useStep({
    on: couponTarget(couponId),
    send: () => receiveCopy(couponId),
    async find(_note, _sentAt, isRefused) {
      const copy = await findCopy(couponId)
      if (!copy || !isRefused) return copy
      // He had one already, and has just been told so.
      onReceived(copy)
    },
    isFree: true,
    said: '优惠券已领取',
    done(copy) {
      void showToast('领取成功', { icon: 'success' })
      onReceived(copy)
    },
  })
}

/**
 * For a purchase whose price counts on a coupon that the buyer does not hold yet: receives it without a word. Resolves
 * with its id once he holds it, or with nothing.
 */
export function useCouponOfPrice() {
  const held = new Map<string, Id>()
  const { submit } = useStep({
    on: couponTarget,
    note: (couponId: Id) => couponId,
    send: (couponId) => receiveCopy(couponId, { quiet: true }),
    find: (couponId) => findCopy(couponId, { quiet: true }),
    isFree: true,
    said: '优惠券已领取',
    done: (copy) => held.set(String(copy.couponId), copy.couponId),
  })

  return async (couponId: Id) => {
    const target = couponTarget(couponId)
    // A second request for the same coupon would be refused.
    while (isRunning(target)) await whenIdle(target)
    if (!held.has(String(couponId))) await submit(couponId)
    return held.get(String(couponId))
  }
}
