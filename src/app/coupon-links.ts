import { couponUserSave } from '@/api/coupons'
import { isRefusal, isReported } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { submitInfo } from '@/api/store-coupons'
import { showModal, showToast, whileAwaited } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { forgetStep, isRunning, noteSent, runStep, sentStep, type Target } from '@/store/steps'
import { couponEventTarget, couponTarget, LOOK_FOR_COUPON, LOOK_FOR_STORE_COUPON } from './coupon-steps'
import { callPage } from './page-methods'
import { offerToCheck } from './unconfirmed'

/* The designer links that take a coupon. They load on the first tap, to keep the coupon endpoints out of the launch. */

/** A link belongs to no page, so this does what `useStep` does inside one. */
async function take(
  target: Target,
  send: () => Promise<ApiResult>,
  { look, done }: { look: typeof LOOK_FOR_COUPON; done: () => unknown },
) {
  if (isRunning(target)) return
  const warn = () => {
    forgetStep(target)
    void offerToCheck(look.content, look.url)
  }
  // The app was reloaded before the response came.
  if (sentStep(target)) return warn()
  const follow = (response: ApiResult) => {
    forgetStep(target)
    if (succeeded(response)) void done()
    else if (response.msg) void showToast(response.msg)
  }
  noteSent(target, { resolver: 'step' })
  try {
    await runStep(target, () => whileAwaited(send), follow)
  } catch (error) {
    if (!isReported(error)) throw error
    if (isRefusal(error)) forgetStep(target)
    else warn()
  }
}

export const receiveCoupon = (couponId: string) =>
  take(couponTarget(couponId), () => couponUserSave({ couponId }), {
    look: LOOK_FOR_COUPON,
    done: () => showToast('领取成功', { icon: 'success' }),
  })

export const receiveStoreCoupon = (eventId: string) =>
  take(couponEventTarget(eventId), () => submitInfo({ eventId }), {
    look: LOOK_FOR_STORE_COUPON,
    async done() {
      const confirmed = await showModal({ title: '提示', content: '领取成功', confirmText: '去查看' })
      // A shop's home shows its own coupons.
      if (confirmed) callPage(topPage.value, 'shopCoupon')
    },
  })
