import { computed, reactive, ref, shallowRef, watch, type Ref } from 'vue'
import { asksForLogin, isRefusal, isReported } from '@/api/errors'
import { getOrderGenerate as priceOrder } from '@/api/orders'
import type { OrderCoupon, OrderRequest, PreOrder } from '@/api/records/checkout'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { keepDraft } from '@/composables/drafts'
import { useLatest } from '@/composables/latest'
import { showLoading, showToast } from '@/platform/dialogs'
import { hasAmount } from '@/utils/money'
import { listOf, numberOf } from '@/utils/values'
import { lesserOf, walletRequest, type WalletChoice } from './deductions'

/** What the buyer decides about the price, in either checkout. */
export interface Choices {
  couponIds: Id[]
  usesPoints: boolean
  /** Undefined until the buyer has touched the switch. */
  paysFreightInPoints?: boolean
  wallet: WalletChoice
  /** Null until the buyer has chosen. */
  giftPrice: Amount | null
}

const UNTOUCHED: Choices = { couponIds: [], usesPoints: true, wallet: { use: 'most' }, giftPrice: null }

const RECEIVER_FIELDS = [
  'provinceName',
  'cityName',
  'countyName',
  'detailInfo',
  'userName',
  'telNum',
  'latitude',
  'longitude',
] as const

export interface PricingOptions {
  /** The goods and their delivery. Undefined while they are not known yet. */
  purchase: () => OrderRequest | false | undefined
  /** Where the goods go. The request only contains the address's id, but an edited address may change the price. */
  receiver?: () => Partial<Record<(typeof RECEIVER_FIELDS)[number], unknown>> | undefined
  /** Coupons to select, at first and whenever they change. */
  couponIds: Readonly<Ref<Id[]>>
  /** Fields that don't change the price. */
  extras?: () => OrderRequest
  /** Why the purchase can't be priced as it is; undefined if it can. */
  obstacle?: () => string | undefined
  /** Applies what the server has decided. Changes that this makes to the purchase need no new pricing. */
  onPriced?: (preOrder: PreOrder) => void
}

const FREIGHT_POINTS = { on: 1, off: 2 }

/**
 * Keeps the server's pricing in step with the purchase and the buyer's choices. The request is computed from them and
 * sent whenever it changes, so `isPriced` is false from the moment of a change until that request has succeeded.
 */
export function usePricing({ purchase, receiver, couponIds, extras, obstacle, onPriced }: PricingOptions) {
  const choices = reactive({ ...UNTOUCHED })
  const preOrder = shallowRef<PreOrder>()
  const coupons = shallowRef<OrderCoupon[]>([])
  /** The choices that `preOrder` was priced with. `choices` may differ during a pricing, and after a failure. */
  const pricedWith = shallowRef<{ usesPoints?: boolean; giftPrice?: Amount }>({})
  const state = ref<'idle' | 'pricing' | 'priced' | 'failed' | 'blocked'>('idle')

  const beforeGift = computed((): OrderRequest | undefined => {
    const fields = purchase() || undefined
    const inPoints = choices.paysFreightInPoints
    return (
      fields && {
        ...fields,
        isOpenPoint: Number(choices.usesPoints),
        couponIds: choices.couponIds,
        freightPointsSwitch: inPoints === undefined ? undefined : FREIGHT_POINTS[inPoints ? 'on' : 'off'],
        paymentPursePrice: walletRequest(choices.wallet),
      }
    )
  })
  /** A text that identifies the purchase, without the gift-card amount. */
  const basis = computed(() => {
    const to = receiver?.()
    return JSON.stringify([beforeGift.value, to && RECEIVER_FIELDS.map((field) => String(to[field] ?? ''))])
  })
  const giftPrice = computed(() => (numberOf(choices.giftPrice) > 0 ? choices.giftPrice! : undefined))
  const request = computed(
    (): OrderRequest | undefined => beforeGift.value && { ...beforeGift.value, giftPrice: giftPrice.value },
  )
  /** A text that identifies the whole request; empty while there is none. */
  const signature = computed(() => (request.value ? `${basis.value} ${giftPrice.value}` : ''))

  const askedFor = ref('')
  const isPriced = computed(() => state.value === 'priced' && askedFor.value === signature.value)
  const begin = useLatest()
  let giftChosenFor = ''
  /** Why the server has refused the last pricing. */
  const refusal = ref<string>()
  /** The gift-card amount of a refused pricing. Without it the server tells what the cards hold, and it is tried once more. */
  let refusedGift: { amount: Amount; basis: string } | undefined
  /** Coupons that `retry` has left out. The store may only have been busy: what it still offers is selected again. */
  let leftOut: Id[] = []

  function noteRequest() {
    askedFor.value = signature.value
    if (beforeGift.value) giftChosenFor = basis.value
  }

  function take(priced: PreOrder) {
    preOrder.value = priced
    pricedWith.value = { usesPoints: choices.usesPoints, giftPrice: giftPrice.value }
    // Without new coupons the earlier ones stay, so that a ticked one can still be unticked.
    if (priced.spuCoupons?.length) coupons.value = listOf(priced.spuCoupons)
    onPriced?.(priced)
    noteRequest()
    state.value = 'priced'

    if (leftOut.length) {
      const offered = listOf(priced.availableSelectCoupons).map(String)
      choices.couponIds = leftOut.filter((id) => offered.includes(String(id)))
      leftOut = []
    }

    const mostGift = numberOf(lesserOf(priced.giftDeductPrice, priced.giftCardPrice))
    if (
      choices.giftPrice === null &&
      refusedGift?.basis === basis.value &&
      numberOf(refusedGift.amount) <= mostGift
    ) {
      choices.giftPrice = refusedGift.amount
    } else refusedGift = undefined
  }

  /** Prices the order as it stands, and resolves with whether that pricing is now on screen. */
  async function orderConfirmDo(): Promise<boolean> {
    const isLatest = begin()
    // A gift-card amount is chosen for a certain total, so any other change clears it.
    if (beforeGift.value && basis.value !== giftChosenFor) choices.giftPrice = null
    // The buyer has chosen otherwise since, maybe to use no card.
    if (choices.giftPrice !== null && choices.giftPrice !== refusedGift?.amount) refusedGift = undefined
    noteRequest()
    const asked = signature.value
    const isCurrent = () => isLatest() && signature.value === asked

    const problem = asked && obstacle?.()
    if (!asked || problem) {
      state.value = problem ? 'blocked' : 'idle'
      if (problem) void showToast(problem)
      return false
    }

    state.value = 'pricing'
    refusal.value = undefined
    void showLoading()
    try {
      const priced = await unwrap(priceOrder({ ...extras?.(), ...request.value }))
      if (!isCurrent()) return false
      // Without a total nobody knows what the order would cost.
      const isComplete = hasAmount(priced?.totalPrice)
      if (isComplete) take(priced!)
      else state.value = 'failed'
      return isComplete
    } catch (error) {
      if (isCurrent()) state.value = 'failed'
      if (!isReported(error)) throw error
      if (isCurrent() && isRefusal(error) && !asksForLogin(error)) {
        refusal.value = (error as Error).message
        // The cards may have been used elsewhere. A pricing without an amount returns their current balance.
        if (giftPrice.value)
          refusedGift = refusedGift ? undefined : { amount: giftPrice.value, basis: basis.value }
        choices.giftPrice = null
      }
      return false
    }
  }

  async function retry() {
    // The refusal may be due to a preselected coupon, which the buyer can't untick before the first pricing.
    if (refusal.value && !coupons.value.length && choices.couponIds.length) {
      leftOut = choices.couponIds
      choices.couponIds = []
    }
    await orderConfirmDo()
  }

  /**
   * What the buyer has chosen. Coupons only count if they are not just those that the app has selected. A gift-card amount,
   * and points for the freight, stay here when the app clears them because the price has changed.
   */
  const chosen = reactive<Partial<Choices>>({ giftPrice: 0 })
  watch(
    choices,
    ({ couponIds: ids, paysFreightInPoints, giftPrice, ...others }) => {
      const isOffered = JSON.stringify(ids) === JSON.stringify(couponIds.value)
      Object.assign(chosen, others, { couponIds: isOffered ? undefined : ids })
      if (paysFreightInPoints !== undefined) chosen.paysFreightInPoints = paysFreightInPoints
      if (giftPrice !== null) chosen.giftPrice = numberOf(giftPrice)
    },
    { immediate: true, flush: 'sync' },
  )

  /** The coupons that had been selected when the kept choices were made. The buyer may have unticked them. */
  let selectedBefore: Id[] | undefined
  watch(
    couponIds,
    (ids) => {
      const isKnown = JSON.stringify(ids) === JSON.stringify(selectedBefore)
      selectedBefore = undefined
      leftOut = []
      choices.couponIds = [...(isKnown ? choices.couponIds : ids)]
    },
    { immediate: true, flush: 'sync' },
  )
  keepDraft(
    'choices',
    () => {
      // Until the price's coupon has been found again, what was selected before still counts.
      const selected = selectedBefore ?? couponIds.value
      return JSON.stringify(choices) === JSON.stringify({ ...UNTOUCHED, couponIds: selected })
        ? undefined
        : { choices: { ...choices }, giftChosenFor, selected }
    },
    (draft) => {
      selectedBefore = draft.selected
      Object.assign(choices, draft.choices)
      giftChosenFor = draft.giftChosenFor
    },
  )
  watch(signature, () => signature.value !== askedFor.value && orderConfirmDo(), { immediate: true })

  return reactive({
    choices,
    chosen,
    preOrder,
    pricedWith,
    coupons,
    obstacle: computed(() => obstacle?.()),
    state,
    refusal,
    isPriced,
    giftPrice,
    request,
    orderConfirmDo,
    retry,
  })
}

export type Pricing = ReturnType<typeof usePricing>
