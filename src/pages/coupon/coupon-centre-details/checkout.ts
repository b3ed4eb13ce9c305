import { promiseTimeout } from '@vueuse/core'
import { ref, shallowRef, watch } from 'vue'
import type { PayRequest } from '@/api/records/coupon'
import { EventType, type CouponEvent } from '@/api/records/store-coupon'
import { toPage } from '@/app/navigate'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { offerUse } from '@/components/coupons/dialogs'
import { typeOf } from '@/components/coupons/events'
import { COUPON_ORDERS, goToUse, STORE_WALLET } from '@/components/coupons/navigation'
import { submitEvent } from '@/components/coupons/take'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { tell } from '@/platform/dialogs'
import { globalData } from '@/store/global-data'
import type { Money } from '@/utils/money'
import { costsCash } from '../orders'
import { chargeOf, fitQuantity } from './purchase'

/** The button rests this long after a response, so that a double tap can't order twice. */
const REST = 1000

/** Takes or buys the coupons of the loaded activity. */
export function useCheckout(eventId: string, activity: Loader<CouponEvent>) {
  const { close, pageBelow, callPageBelow, isOnTop } = useNavigation()

  const quantity = ref(1)
  const giftPrice = ref<Money>()
  /** The pay panel is open while this is set. */
  const payRequest = shallowRef<PayRequest>()

  watch(
    () => activity.data,
    (event) => event && (quantity.value = fitQuantity(quantity.value, event)),
  )

  async function announce(message: string) {
    giftPrice.value = undefined
    if (await offerUse(message)) goToUse(activity.data ?? {})
    else if (pageBelow()) close()
    else await activity.reload()
  }

  function openOrders() {
    payRequest.value = undefined
    if (isOnTop()) toPage(COUPON_ORDERS)
  }

  async function order(event: CouponEvent, charge: ReturnType<typeof chargeOf>) {
    const result = await submitEvent(
      { eventId, ...charge, sceneCode: globalData.sf, inviter: '' },
      '领取中.....',
    ).catch((error: unknown) => {
      // The request has no key by which the server could refuse a repeat, so a second tap would pay again.
      if (isUnconfirmed(error) && typeOf(event) !== EventType.Free) {
        const list = Number(charge.amount) > 0 ? COUPON_ORDERS : STORE_WALLET
        void offerToCheck('订单可能已提交，请先查看，以免重复购买', list)
      }
      throw error
    })
    if (Number(result?.payRequest?.paymentPrice) > 0) return void (payRequest.value = result!.payRequest!)

    const isCashLeft = typeOf(event) !== EventType.Free && Number(charge.amount) > 0
    if (isCashLeft && costsCash(event)) return openOrders()
    callPageBelow('statusChange', eventId)
    void announce(isCashLeft ? '兑换成功' : '领取成功')
  }

  const { busy, submit } = useSubmit(async (event: CouponEvent) => {
    const charge = chargeOf(event, quantity.value, giftPrice.value)
    if (Number(charge.amount) < 0) return tell('礼品卡金额不对，请重新输入')
    await order(event, charge).finally(() => promiseTimeout(REST))
  })

  return { quantity, giftPrice, payRequest, busy, submit, openOrders, paid: () => announce('支付成功') }
}
