import { submitInfo } from '@/api/offline-coupons'
import { unwrap } from '@/api/request'
import { showModal, showToast } from '@/platform/dialogs'
import { navigateTo, topPage } from '@/platform/pages'
import { targets } from '@/store/targets'
import { findCopy, lookForStoreCoupon, receiveCopy, STORE_COUPONS } from './coupon-steps'
import { callPage } from './page-methods'
import { isLogin } from './session'
import { createStep } from './steps/step'

/* The designer links that take a coupon. They load on the first tap, to keep the coupon endpoints out of the launch. */

export const { submit: receiveCoupon } = createStep({
  on: targets.mallCoupon,
  note: (couponId: string) => couponId,
  send: (couponId) => receiveCopy(couponId),
  find: ({ note: couponId }) => findCopy(couponId),
  // The coupon that the user holds may be an old one, so it doesn't prove that this request has succeeded.
  refusalStands: true,
  isFree: true,
  said: '优惠券已领取',
  done: () => showToast('领取成功', { icon: 'success' }),
})

const { submit: takeStoreCoupon } = createStep({
  on: targets.couponEvent,
  send: (eventId: string) => unwrap(submitInfo({ eventId })),
  look: lookForStoreCoupon('领取'),
  said: '优惠券已领取',
  async done() {
    const confirmed = await showModal({ title: '提示', content: '领取成功', confirmText: '去查看' })
    if (!confirmed) return
    // A shop's home shows its own coupons.
    if (topPage.value?.methods.shopCoupon) callPage(topPage.value, 'shopCoupon')
    else navigateTo(STORE_COUPONS)
  },
})

/** Only the mall's own service is sure to send a guest to sign in. */
export const receiveStoreCoupon = async (eventId: string) => {
  if (isLogin(true)) await takeStoreCoupon(eventId)
}
