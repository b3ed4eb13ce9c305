import { shallowRef } from 'vue'
import type { PayRequest } from '@/api/records/coupon'
import { UseType, type CouponOrder } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { nopayCancel, nopayDetail, payorder, refund } from '@/api/store-coupons'
import { whileShowing } from '@/app/dialogs'
import { goHome, toPage } from '@/app/navigate'
import { refuseIfPaid } from '@/app/payments/unpaid'
import { offerUse } from '@/components/coupons/dialogs'
import { goToGym, navCoupon, walletTabOf } from '@/components/coupons/navigation'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { ask, showModal, tell } from '@/platform/dialogs'
import { holdTargets, stepState } from '@/store/steps'
import { targets } from '@/store/targets'
import { isCompleted } from './orders'

/** Cancelling, paying and refunding, for the order list and the order detail. */
export function useOrderActions() {
  const { isOnTop, pageBelow, close } = useNavigation()
  // `isOnTop`: the dialog also closes when another page opens above this one, and that page must stay.
  const backToCentre = () => isOnTop() && navCoupon('pages/coupon/coupon-centre/index')

  /** While this is set, the pay panel is open. */
  const payRequest = shallowRef<PayRequest>()
  let orderToPay: CouponOrder | undefined

  const { submit: cancelOrder } = useStep({
    on: ({ id }) => targets.couponOrder(id),
    async send({ id }: CouponOrder) {
      await refuseIfPaid(unwrap(nopayDetail(id)), isCompleted)
      return unwrap(nopayCancel({ orderId: id }))
    },
    said: '券订单已取消',
    async done() {
      const goesHome = await showModal({
        title: '提示',
        content: '取消成功',
        cancelText: '继续领券',
        confirmText: '回首页',
      })
      if (goesHome) goHome()
      else backToCentre()
    },
  })

  const { submit: refundOrder } = useStep({
    on: ({ id }) => targets.couponOrder(id),
    send: ({ id }: CouponOrder) => unwrap(refund({ oriOrderId: id })),
    said: '券订单已退款',
    async done() {
      await tell('退款成功')
      if (pageBelow()) close()
    },
  })

  const { submit: pay } = useSubmit(async (order: CouponOrder) => {
    // The order is loaded afterwards in any case: a refusal means that it has changed.
    const release = holdTargets([targets.couponOrder(order.id)])
    const payment = await unwrap(
      whileShowing('领取中.....', payorder({ orderId: order.id })).finally(() => void release()),
    )
    orderToPay = order
    payRequest.value = payment?.payRequest ?? undefined
    if (!payRequest.value) await tell('暂时无法支付，请稍后再试')
  })

  async function paid() {
    if (!(await offerUse('支付成功'))) backToCentre()
    else if (orderToPay?.useType === UseType.Gym) await goToGym()
    else toPage(walletTabOf(orderToPay?.useType))
  }

  return {
    payRequest,
    isBusy: (order: CouponOrder) => stepState(targets.couponOrder(order.id)) === 'pending',
    cancel: async (order: CouponOrder) => (await ask('确定取消该订单?')) && cancelOrder(order),
    refund: async (order: CouponOrder) => (await ask('确定要退款该订单?')) && refundOrder(order),
    pay,
    paid,
  }
}
