import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import type { CardPreOrder, CardType } from '@/api/card-faces'
import { attempt } from '@/api/errors'
import { getOrderGenerate as priceOrder, orderSub } from '@/api/orders'
import type { SubmittedOrder } from '@/api/records/order'
import { unwrap } from '@/api/request'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { timeField, type DeliveryChoice } from '@/components/checkout/delivery'
import { deliveryProblem, pricedDelivery } from '@/components/checkout/inline-order'
import { isSameDelivery } from '@/components/checkout/submit'
import { returnAfterLogin } from '@/composables/expired-login'
import { useForm } from '@/composables/form'
import { useLatest } from '@/composables/latest'
import { showToast } from '@/platform/dialogs'
import { isUserLogin } from '@/utils/login'
import { isSamePrice } from '@/utils/money'
import { listOf, numberOf } from '@/utils/values'
import { ORDER_TYPE, type DiyOrderGenerate } from '../hand-over'
import { Card } from '../links'

export const ORDERS = '/pages/order/order-list/index'

/**
 * An order of cards, from its first pricing to the order that is paid. What is placed is what the newest pricing says,
 * and the same purchase is placed once.
 */
export function useCardOrder(stored: DiyOrderGenerate, diyType: CardType) {
  const isPhysical = diyType === Card.Physical
  const { orders, imageUrl, diyAllPrice } = stored

  const preOrder = shallowRef<CardPreOrder>(stored.orderGenerateData)
  const lines = computed(() => listOf(preOrder.value.availableSpuVos))
  const total = computed(() => lines.value.reduce((sum, { quantity }) => sum + numberOf(quantity), 0))

  const delivery = shallowRef<DeliveryChoice>()
  const wish = ref('')
  const form = useForm({ giftCurrent: 0 })

  /* Pricing */

  /** The first line of the first pricing: what the cards are, and how they can be delivered. */
  const [goods = {}] = lines.value
  /** Undefined until there is an address. An electronic gift needs none. */
  const wanted = computed(() =>
    isPhysical ? JSON.stringify(delivery.value && pricedDelivery(goods, delivery.value)) : '',
  )
  /** What `preOrder` was priced for; undefined when it must be priced anew. */
  const pricedFor = ref<string | undefined>(isPhysical ? undefined : '')
  const isPricing = ref(false)
  const begin = useLatest()

  /** Resolves with whether the newest choice has been priced. */
  async function price() {
    const isLatest = begin()
    const asked = wanted.value
    isPricing.value = true
    const priced = await attempt(
      unwrap(
        priceOrder<CardPreOrder | null>({
          distributionMode: isPhysical ? delivery.value?.distributionMode : -1,
          orderType: ORDER_TYPE,
          singleSpuList: orders,
          diyCardPrice: diyAllPrice,
          diyCardUrl: imageUrl,
        }),
      ),
    )
    if (!isLatest()) return false
    isPricing.value = false
    if (!priced) return false
    preOrder.value = priced
    pricedFor.value = asked
    return asked === wanted.value
  }

  watch(wanted, (asked) => {
    const submitted = unconfirmed.get(asked)
    if (submitted) {
      begin()
      isPricing.value = false
      preOrder.value = submitted
      pricedFor.value = asked
      return
    }
    pricedFor.value = undefined
    if (asked) void price()
  })

  /* The order */

  const deliveryFields = () => {
    const { distributionMode, time } = delivery.value!
    return { ...pricedDelivery(goods, delivery.value), ...timeField(distributionMode, time) }
  }

  const choiceFields = () =>
    isPhysical
      ? deliveryFields()
      : { distributionMode: -1, wishWord: wish.value, cardSendType: form.giftCurrent }

  /** Every order of this page, with the choice and the pricing that it was made of. */
  const placed: { choice: object; orderKey?: string; order: SubmittedOrder }[] = []
  /**
   * The pricings that were submitted without a response, by delivery. Only their keys let the server refuse a second
   * order.
   */
  const unconfirmed = new Map<string, CardPreOrder>()
  returnAfterLogin(() => (placed.length || unconfirmed.size ? ORDERS : undefined))
  let isGone = false
  onScopeDispose(() => (isGone = true))

  function problem() {
    if (isPhysical) return deliveryProblem(goods, delivery.value)
    return wish.value ? undefined : '请写下你的祝福!'
  }

  /** The order to pay: the one that exists for this choice, or a new one. Nothing after telling the buyer why not. */
  async function memberSub(): Promise<SubmittedOrder | undefined> {
    const objection = problem()
    if (objection) return void showToast(objection, { duration: 3000 })
    const existing = placed.find((each) => isSameDelivery(each.choice, choiceFields()))
    if (existing) return existing.order

    // Another choice after an order was placed is a new purchase, and needs a key of its own.
    if (placed.some((each) => each.orderKey === preOrder.value.orderKey)) pricedFor.value = undefined
    if (pricedFor.value !== wanted.value) {
      const { totalPrice: shown } = preOrder.value
      if (!(await price())) return undefined
      if (!isSamePrice(shown, preOrder.value.totalPrice))
        return void showToast('订单金额已更新，请确认后再提交')
    }

    const choice = choiceFields()
    const asked = wanted.value
    const pricing = preOrder.value
    const { orderKey, totalPrice } = pricing
    const order = await unwrap(
      orderSub({
        ...choice,
        orderType: ORDER_TYPE,
        orderKey,
        diyCardUrl: imageUrl,
        diyCardPrice: totalPrice,
        singleSpuList: orders,
      }),
    ).catch((error: unknown) => {
      if (isUnconfirmed(error)) unconfirmed.set(asked, pricing)
      const mayExist = unconfirmed.has(asked)
      if (!mayExist) pricedFor.value = undefined
      else if (isUserLogin()) void offerToCheck('订单可能已提交，请先查看订单，以免重复下单', ORDERS)
      throw error
    })
    if (!listOf(order?.listOrderInfo).length) return void showToast('订单提交失败，请稍后再试')
    unconfirmed.delete(asked)
    placed.push({ choice, orderKey, order })
    // The back key doesn't stop an order that is on its way.
    if (isGone) return void showToast('订单已提交，请到“我的订单”支付')
    return order
  }

  return reactive({
    ...{ goods, imageUrl, isPhysical, lines, total, preOrder, isPricing, delivery, wish, form },
    allPrice: computed(() => preOrder.value.totalPrice),
    memberSub,
  })
}
