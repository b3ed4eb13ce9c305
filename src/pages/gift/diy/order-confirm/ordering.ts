import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { priceCards, type CardOrderSubmit, type CardPreOrder, type CardType } from '@/api/card-faces'
import { attempt } from '@/api/errors'
import { orderSub } from '@/api/orders'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import type { PayParams } from '@/app/payments/businesses'
import { isTimeKnown, Mode, timeField, type DeliveryChoice } from '@/components/checkout/delivery'
import { deliveryProblem, pricedDelivery } from '@/components/checkout/inline-order'
import { usePlacing } from '@/components/checkout/placing'
import { useForm } from '@/composables/form'
import { useLatest } from '@/composables/latest'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { hasAmount, isSamePrice } from '@/utils/money'
import { listOf, numberOf } from '@/utils/values'
import { ORDER_TYPE, type DiyOrderGenerate } from '../hand-over'
import { Card } from '../links'

/**
 * An order of cards, from its first pricing to its payment. It is placed as the latest pricing describes it. For `pay`,
 * see `usePlacing`.
 */
export function useCardOrder(
  stored: DiyOrderGenerate,
  diyType: CardType,
  { notePlaced, pay }: { notePlaced: (order?: Id) => unknown; pay: (orders: PayParams) => Promise<boolean> },
) {
  const isPhysical = diyType === Card.Physical
  const { orders, imageUrl, diyAllPrice } = stored

  const preOrder = shallowRef<CardPreOrder>(stored.orderGenerateData)
  /** The delivery mode that `preOrder` was priced with. The first pricing of physical cards is for express delivery. */
  const pricedMode = ref(isPhysical ? Mode.Express : undefined)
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
    const mode = delivery.value?.distributionMode
    isPricing.value = true
    const priced = await attempt(
      unwrap(
        priceCards({
          distributionMode: isPhysical ? mode : -1,
          orderType: ORDER_TYPE,
          singleSpuList: orders,
          diyCardPrice: diyAllPrice,
          diyCardUrl: imageUrl,
        }),
      ),
    )
    if (!isLatest()) return false
    isPricing.value = false
    if (!priced || !hasAmount(priced.totalPrice)) return false
    preOrder.value = priced
    pricedMode.value = mode
    pricedFor.value = asked
    return asked === wanted.value
  }

  watch(wanted, (asked) => {
    pricedFor.value = undefined
    if (asked) void price()
  })

  /* The order */

  const choiceFields = (): Partial<CardOrderSubmit> =>
    isPhysical
      ? {
          ...pricedDelivery(goods, delivery.value),
          ...timeField(delivery.value?.distributionMode, delivery.value?.time),
        }
      : { distributionMode: -1, wishWord: wish.value, cardSendType: form.giftCurrent }

  const placing = usePlacing({
    target: targets.purchase(JSON.stringify([imageUrl, orders, Number(diyAllPrice)])),
    lines: () => orders,
    readsOnOpen: true,
    form: choiceFields,
    post: () =>
      unwrap(
        orderSub({
          ...choiceFields(),
          orderType: ORDER_TYPE,
          orderKey: preOrder.value.orderKey,
          diyCardUrl: imageUrl,
          diyCardPrice: preOrder.value.totalPrice,
          singleSpuList: orders,
        }),
      ),
    onPlaced: ([placed]) => notePlaced(placed.id),
    onMissing: () => wanted.value !== undefined && price(),
    pay,
  })

  function problem() {
    // For express delivery, an address without a position is enough.
    if (isPhysical) return deliveryProblem(goods, delivery.value, { positionFor: [Mode.SameCity] })
    return wish.value ? undefined : '请写下你的祝福!'
  }

  /** Whether what is on screen may be ordered. Tells the buyer why not. */
  async function isReady() {
    const objection = problem()
    if (objection) return void showToast(objection, { duration: 3000 })
    if (!isTimeKnown(delivery.value?.time)) return false
    if (pricedFor.value === wanted.value) return true
    const { totalPrice: shown } = preOrder.value
    if (!(await price())) return false
    if (isSamePrice(shown, preOrder.value.totalPrice)) return true
    return void showToast('订单金额已更新，请确认后再提交')
  }

  const { busy: isPreparing, submit: memberSub } = useSubmit(async () => {
    if (placing.unclear.value || (await isReady())) await placing.submit()
  })

  return reactive({
    ...{ goods, imageUrl, isPhysical, lines, total, preOrder, isPricing, delivery, wish, form },
    allPrice: computed(() => preOrder.value.totalPrice),
    hasFreight: computed(() => pricedMode.value === Mode.Express),
    busy: computed(() => isPreparing.value || placing.busy.value),
    unclear: placing.unclear,
    memberSub,
  })
}
