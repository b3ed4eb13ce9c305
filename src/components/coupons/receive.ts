import { promiseTimeout } from '@vueuse/core'
import { shallowRef, watch } from 'vue'
import { getCouponInfo } from '@/api/coupons'
import { attempt } from '@/api/errors'
import type { CouponUser } from '@/api/records/coupon'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { findCopy, receiveCopy } from '@/app/coupon-steps'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { stepState, whenOver } from '@/store/steps'
import { targets } from '@/store/targets'
import { numberOf } from '@/utils/values'

/** How many ms it takes until the server's prices include a coupon that was just received. */
export const SETTLING_TIME = 500

/** The coupon that was received last. Other open pages that offer it watch this. */
const newest = shallowRef<{ couponId: Id; copy: CouponUser }>()

/** Receives a mall coupon; a user can hold one of each. `onReceived` is also called if another page has received it. */
export function useReceiving(couponId: Id, onReceived: (copy: CouponUser) => unknown = () => {}) {
  watch(newest, (received) => String(received?.couponId) === String(couponId) && onReceived(received!.copy), {
    flush: 'sync',
  })

  return useStep({
    on: targets.mallCoupon(couponId),
    send: () => receiveCopy(couponId),
    find: () => findCopy(couponId),
    // The coupon that the user holds may be an old one, so it doesn't prove that this request has succeeded.
    refusalStands: true,
    async failed() {
      const copy = await attempt(findCopy(couponId, { quiet: true }))
      if (copy) newest.value = { couponId, copy }
    },
    isFree: true,
    said: '优惠券已领取',
    done(copy) {
      void showToast('领取成功', { icon: 'success' })
      newest.value = { couponId, copy }
    },
  })
}

/** How many ms a purchase waits to hear of its coupon. */
const PATIENCE = 1500

/** Whether the buyer's copy is used up. While the server can't tell, the price on screen is believed. */
async function isSpent(couponId: Id) {
  const reading = attempt(unwrap(getCouponInfo(couponId, { quiet: true, track: false })))
  const coupon = await Promise.race([reading, promiseTimeout(PATIENCE)])
  return Boolean(coupon) && !isUsable(coupon!.couponUser)
}

const isUsable = (copy?: CouponUser | null) => Boolean(copy) && numberOf(copy!.status) === 0

/**
 * Receives the coupon that an estimated price counts on, without telling the buyer. Resolves with the coupon's id if
 * the buyer holds it then, otherwise with undefined.
 * `settles`: it waits until a pricing sees a coupon that is new.
 */
export function useCouponOfPrice({ settles = false } = {}) {
  const held = new Map<string, Id>()
  const { submit } = useStep({
    on: targets.mallCoupon,
    note: (couponId: Id) => couponId,
    send: (couponId) => receiveCopy(couponId, { quiet: true }),
    // One that the buyer has held for long serves as well.
    async find({ note: couponId }) {
      const copy = await findCopy(couponId, { quiet: true })
      return isUsable(copy) ? copy : undefined
    },
    isFree: true,
    said: '优惠券已领取',
    done: (copy) => held.set(String(copy.couponId), copy.couponId),
  })

  return async ({ couponId, couponUserId }: { couponId?: Id; couponUserId?: Id | null }) => {
    if (!couponId) return undefined
    const id = String(couponId)
    if (couponUserId && !held.has(id)) held.set(id, couponId)
    const target = targets.mallCoupon(couponId)
    // A second request for the same coupon would be refused.
    while (stepState(target) === 'pending') await whenOver(target, 'pending')
    // An order may have used the copy since, while the estimate has stayed on screen.
    if (held.has(id) && !(await isSpent(couponId))) return held.get(id)
    held.delete(id)
    await submit(couponId)
    if (settles && held.has(id)) await promiseTimeout(SETTLING_TIME)
    return held.get(id)
  }
}
