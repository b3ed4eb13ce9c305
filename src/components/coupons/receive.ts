import { couponUserSave, getCouponInfo } from '@/api/coupons'
import type { CouponUser } from '@/api/records/coupon'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { couponTarget } from '@/app/coupon-steps'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'

/** Receives a mall coupon, of which a user holds one copy at a time. `onReceived` gets that copy. */
export function useReceiving(couponId: Id, onReceived: (copy: CouponUser) => unknown = () => {}) {
  return useStep({
    on: couponTarget(couponId),
    send: async () =>
      ({ couponId, status: '0', ...(await unwrap(couponUserSave({ couponId }))) }) as CouponUser,
    async find(_note, _sentAt, isRefused) {
      const { couponUser } = await unwrap(getCouponInfo(couponId, { track: false }))
      if (!couponUser) return undefined
      if (!isRefused) return couponUser
      // He had one already, and has just been told so.
      onReceived(couponUser)
    },
    said: '领取成功',
    done(copy) {
      void showToast('领取成功', { icon: 'success' })
      onReceived(copy)
    },
  })
}
