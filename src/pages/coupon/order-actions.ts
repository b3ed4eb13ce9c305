import { shallowRef } from 'vue'
import type { PayRequest } from '@/api/records/coupon'
import { UseType, type CouponOrder } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { nopayCancel, payorder } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { goHome, toPage } from '@/app/navigate'
import { offerUse } from '@/components/coupons/dialogs'
import { goToGym, navCoupon, WALLET } from '@/components/coupons/navigation'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { ask, showModal, tell } from '@/platform/dialogs'

/** Cancelling and paying, for the order list and the order detail. `reload` runs when an order has changed. */
export function useOrderActions(reload: () => unknown) {
  const { isOnTop } = useNavigation()
  // A question also ends when another page opens over this one; that page stays.
  const backToCentre = () => isOnTop() && navCoupon('pages/coupon/coupon-centre/index')
  /** The pay panel is open while this is set. */
  const payRequest = shallowRef<PayRequest>()
  let orderToPay: CouponOrder | undefined

  const { submit: cancel } = useSubmit(async ({ id }: CouponOrder) => {
    if (!(await ask('确定取消该订单?'))) return
    await unwrap(nopayCancel({ orderId: id }))
    reload()
    const goesHome = await showModal({
      title: '提示',
      content: '取消成功',
      cancelText: '继续领券',
      confirmText: '回首页',
    })
    if (goesHome) goHome()
    else backToCentre()
  })

  const { submit: pay } = useSubmit(async (order: CouponOrder) => {
    const payment = await unwrap(whileShowing('领取中.....', payorder({ orderId: order.id })))
    orderToPay = order
    payRequest.value = payment?.payRequest ?? undefined
    if (payRequest.value) return
    reload()
    await tell('未获取到支付信息，请稍后再试')
  })

  async function paid() {
    reload()
    if (!(await offerUse('支付成功'))) backToCentre()
    else if (orderToPay?.useType === UseType.Gym) await goToGym()
    else toPage(WALLET)
  }

  return { payRequest, cancel, pay, paid }
}
