import { couponUserSave } from '@/api/coupons'
import { submitInfo } from '@/api/offline-coupons'
import { succeeded } from '@/api/parts'
import { showModal, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { callPage } from './page-methods'

/* The designer links that take a coupon. They load on the first tap, to keep the coupon endpoints out of the launch. */

export async function receiveCoupon(couponId: string) {
  const response = await couponUserSave({ couponId })
  if (succeeded(response)) void showToast('领取成功', { icon: 'success' })
  else if (response.msg) void showToast(response.msg)
}

export async function receiveStoreCoupon(eventId: string) {
  const response = await submitInfo({ eventId })
  if (!succeeded(response)) return response.msg && showToast(response.msg)
  const confirmed = await showModal({ title: '提示', content: '领取成功', confirmText: '去查看' })
  // A shop's home shows its own coupons.
  if (confirmed) callPage(topPage.value, 'shopCoupon')
}
