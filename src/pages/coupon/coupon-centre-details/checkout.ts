import { promiseTimeout } from '@vueuse/core'
import { ref, shallowRef, watch } from 'vue'
import type { PayRequest } from '@/api/records/coupon'
import { EventType, type CouponEvent, type CouponOrder } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { nopayList, payorder, type CouponCharge, type Submission } from '@/api/store-coupons'
import { toPage } from '@/app/navigate'
import { orderIdsOf } from '@/app/payments/businesses'
import { offerUse } from '@/components/coupons/dialogs'
import { typeOf } from '@/components/coupons/events'
import { COUPON_ORDERS, goToUse } from '@/components/coupons/navigation'
import { submitEvent } from '@/components/coupons/take'
import { keepDraft } from '@/composables/drafts'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { tell } from '@/platform/dialogs'
import { globalData } from '@/store/global-data'
import { targets } from '@/store/targets'
import { difference, type Money } from '@/utils/money'
import { listOf, newSince, numberOf } from '@/utils/values'
import { costsCash, isUnpaid } from '../orders'
import { chargeOf, fitGiftPrice, fitQuantity } from './purchase'

/** Milliseconds for which the button is disabled after a response, so that a double tap can't order twice. */
const REST = 1000

/** What follows the order: a payment now, an unpaid order in the list, or a message that the member has the coupons. */
type Outcome = { payRequest: PayRequest } | 'unpaid' | '领取成功' | '兑换成功'

/** The newest first. */
const fetchOrders = async () =>
  listOf((await unwrap(nopayList({ orderStatus: 'N,P,Y' }, { quiet: true })))?.datalist)

/**
 * Orders don't contain the activity's id, so they are recognised by the coupon that they show. An activity's 20 may be
 * "20.00" in its order.
 */
const looksOf = ({ typeName, eventTypeCode, faceValue }: CouponEvent | CouponOrder) =>
  [typeName, eventTypeCode, numberOf(faceValue)].join(' ')

/** Another phone may have bought another number of the same coupon, or paid otherwise. */
const isFor = (order: CouponOrder, { num, giftCardAmount = 0 }: CouponCharge) =>
  Number(order.num ?? num) === num && difference(order.giftCardAmount ?? giftCardAmount, giftCardAmount) === 0

/** What follows from orders that were found again. */
async function outcomeOf(orders: CouponOrder[]): Promise<Outcome | undefined> {
  const [found, another] = orders
  if (!found) return undefined
  // Several new orders: another phone may have exchanged points for the same coupon. The member holds all of them.
  if (!orders.some(isUnpaid)) return '领取成功'
  if (another) return 'unpaid'
  const due = (await unwrap(payorder({ orderId: found.id })))?.payRequest
  return due ? { payRequest: due } : 'unpaid'
}

/** Takes or buys the coupons of the loaded activity. */
export function useCheckout(eventId: string, activity: Loader<CouponEvent>) {
  const { close, pageBelow, callPageBelow, isOnTop } = useNavigation()

  const quantity = ref(1)
  const giftPrice = ref<Money>()
  keepDraft(
    'purchase',
    () =>
      quantity.value > 1 || giftPrice.value
        ? { quantity: quantity.value, giftPrice: giftPrice.value }
        : undefined,
    (draft) => {
      quantity.value = draft.quantity
      giftPrice.value = draft.giftPrice
    },
  )
  /** While this is set, the pay panel is open. */
  const payRequest = shallowRef<PayRequest>()

  watch(
    () => activity.data,
    (event) => {
      // What was sent rests until its outcome is known.
      if (!event || unclear.value) return
      quantity.value = fitQuantity(quantity.value, event)
      if (giftPrice.value) giftPrice.value = fitGiftPrice(giftPrice.value, event)
    },
  )

  async function announce(message: string) {
    giftPrice.value = undefined
    if (await offerUse(message)) goToUse(activity.data ?? {})
    else if (pageBelow()) close()
  }

  function openOrders() {
    payRequest.value = undefined
    leave()
    if (isOnTop()) toPage(COUPON_ORDERS)
  }

  const {
    busy: ordering,
    unclear,
    submit: order,
    leave,
  } = useStep({
    on: targets.couponPurchase(eventId),
    note: (event: CouponEvent, charge: CouponCharge) => ({ looks: looksOf(event), charge }),
    form: () => [quantity.value, giftPrice.value],
    before: async () => (await fetchOrders()).map(({ id }) => String(id)),
    readsOnOpen: true,

    async send(event, charge): Promise<Outcome> {
      const submission: Submission = { eventId, ...charge, sceneCode: globalData.sf, inviter: '' }
      const response = await submitEvent(submission, '领取中.....')
      const due = response?.payRequest
      if (due && Number(due.paymentPrice) > 0) return { payRequest: due }
      const isCashLeft = typeOf(event) !== EventType.Free && Number(charge.amount) > 0
      if (isCashLeft && costsCash(event)) return 'unpaid'
      return isCashLeft ? '兑换成功' : '领取成功'
    },

    /** Finds the order by its coupon, among those that were not there before: a request has no id of its own. */
    find: async ({ note, before }) =>
      outcomeOf(
        newSince(before, await fetchOrders()).filter(
          (order) => looksOf(order) === note.looks && isFor(order, note.charge),
        ),
      ),
    unpaid: {
      of: (outcome) =>
        typeof outcome === 'object' ? orderIdsOf(outcome.payRequest).map(targets.couponOrder) : [],
      find: async (made) =>
        outcomeOf((await fetchOrders()).filter(({ id }) => made.includes(targets.couponOrder(id)))),
    },
    costsAgain: true,
    look: { content: '券订单可能已提交，请先到“券订单”查看', url: COUPON_ORDERS },
    said: '券订单已提交，请到“券订单”查看',
    done(outcome) {
      if (outcome === 'unpaid') return openOrders()
      if (typeof outcome === 'object') return void (payRequest.value = outcome.payRequest)
      callPageBelow('statusChange', eventId)
      void announce(outcome)
    },
  })

  const { busy, submit } = useSubmit(async (event: CouponEvent) => {
    const charge = chargeOf(event, quantity.value, giftPrice.value)
    if (Number(charge.amount) < 0) return tell('礼品卡金额不对，请重新输入')
    await order(event, charge)
    await promiseTimeout(REST)
  })

  return {
    quantity,
    giftPrice,
    payRequest,
    isBusy: () => busy.value || ordering.value,
    unclear,
    submit,
    openOrders,
    /** Called when the order can't be paid any more. The next tap makes a new one. */
    leave,
    paid: () => announce('支付成功'),
  }
}
