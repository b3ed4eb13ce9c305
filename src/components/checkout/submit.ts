import { computed, reactive, watch } from 'vue'
import { handleSenOrder, type CreatedOrder } from '@/analytics/orders'
import { attempt } from '@/api/errors'
import type { InvoiceRequest } from '@/api/invoices'
import { orderSub as postOrder } from '@/api/orders'
import type { DeliveryRequest, OrderRequest, OrderSubmit, PreOrder } from '@/api/records/checkout'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import type { PayParams } from '@/app/payments/businesses'
import {
  loadPaySettings,
  openPasswordFlow,
  passwordGate,
  storedPaySettings,
} from '@/app/payments/pay-password'
import { FRIEND, WECHAT } from '@/components/payment/ways'
import { useDraft, useDraftsEnd } from '@/composables/drafts'
import { onSheetClosed } from '@/composables/sheet'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast } from '@/platform/dialogs'
import { globalData } from '@/store/global-data'
import type { Target } from '@/store/targets'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'
import { walletAmount } from './deductions'
import { noteInvoice, registerInvoices, withdrawInvoice } from './ordered-invoice'
import { usePlacing } from './placing'
import type { Pricing } from './pricing'
import type { Remarks } from './remarks'

export interface SubmitOptions {
  /** See `usePlacing`. */
  target: Target
  isUnique?: boolean
  /** Whether the buyer has filled in all that the order needs. If not, it says what is missing. */
  isComplete: () => boolean | Promise<boolean>
  /** What the buyer has chosen besides the deductions, the invoice and the remarks. */
  chosen: () => unknown
  /** The delivery time and pick-up points. They don't change the price, but they are part of the purchase. */
  delivery: () => DeliveryRequest
  /** Called when the order was refused, maybe because its address or its time is no longer available. */
  rereadDelivery?: () => unknown
  /** What the buyer has typed, by shop. */
  remarks: Remarks
  /** The other fields that only the submit carries. */
  fields: () => OrderRequest
  /** The way that is chosen in the payment component. */
  way: () => number | undefined
  spuType: () => Amount | undefined
  /** The flash sale that analytics credits with the order. */
  activityId?: Id
  /** Shows the password dialog, which submits again with the password. */
  askPassword: () => void
  onPlaced?: () => void
  pay: (orders: PayParams, priced: PreOrder) => Promise<boolean> | undefined
}

const CHANGED = '订单内容已更新，请确认后再提交'

/** Tells the buyer that the order needs real-name authentication, and offers to open its page. */
export async function askForRealName({ userCertifiedPrompt = '' }: Pick<PreOrder, 'userCertifiedPrompt'>) {
  const title = '实名认证'
  const agreed = await showModal({
    title,
    content: userCertifiedPrompt,
    confirmText: title,
    confirmColor: '#ff4444',
  })
  if (agreed) toPage('/pages/user/user-authentication/index')
}

/** Places what `pricing` shows, once, and hands the orders to payment. */
export function useOrderSubmit(pricing: Pricing, options: SubmitOptions) {
  const { remarks } = options
  const invoice = useDraft<InvoiceRequest | undefined>('invoice', undefined, { isSecret: true })
  const endDrafts = useDraftsEnd()

  /** What was submitted last. */
  let priced: PreOrder | undefined

  const placing = usePlacing({
    target: options.target,
    isUnique: options.isUnique,
    lines: orderedLines,
    form: () => [options.chosen(), pricing.chosen, remarks, invoice.value],
    post,
    onPlaced(orders, paymentType) {
      endDrafts()
      registerInvoices(options.target, orders)
      options.onPlaced?.()
      for (const order of orders) {
        handleSenOrder(order as unknown as CreatedOrder, paymentType ?? wayToSend(), options.activityId)
      }
    },
    onFailed: () => withdrawInvoice(options.target),
    async onMissing() {
      // It went out without the password, which another phone may have made necessary since.
      if (passwordGate(pricing.giftPrice) === 'free') await attempt(loadPaySettings())
      const shown = contents()
      await options.rereadDelivery?.()
      if (pricing.isPriced && (await pricing.orderConfirmDo()) && contents() !== shown)
        void showToast(CHANGED, { position: 'top' })
    },
    pay: (orders) => options.pay(orders, priced!),
  })

  /**
   * Whether the buyer's orders were read since the purchase opened. They are read again once a step has gone out, such as a
   * new address: what was read before it no longer counts. The tap reads them anew.
   */
  let isRead = false
  let isReading = false
  onSheetClosed(() => (isRead = false))
  watch(
    () => pricing.state === 'pricing',
    async (isPricing) => {
      if (!isPricing || isReading || (isRead && placing.isKnown())) return
      isRead = isReading = true
      await placing.readBefore().finally(() => (isReading = false))
    },
    { immediate: true },
  )

  /** The goods that the order will surely hold: not its free gifts, nor what can't be delivered. */
  function orderedLines() {
    const leftOut = listOf(priced?.unableListSpuList).map(({ spuId }) => String(spuId))
    return listOf(priced?.shopList)
      .flatMap(({ spuList }) => listOf(spuList))
      .filter(({ spuId, giveaway }) => !isOn(giveaway) && !leftOut.includes(String(spuId)))
  }

  const { busy, submit } = useSubmit(async (giftPwd?: string) => {
    if (placing.unclear.value) await placing.submit()
    else if (!globalData.orderSubLoading && (await prepare(giftPwd))) await placing.submit(orderOf(giftPwd))
  })

  /** What the order takes from the buyer. The total alone may stay when a price rises, as the wallet then pays more. */
  function costs() {
    const { choices, preOrder } = pricing
    const { totalPrice, availableDeductionPoint: points } = preOrder!
    const wallet = walletAmount(choices.wallet, preOrder!)
    return [totalPrice, wallet, choices.usesPoints ? points : 0].map(numberOf).join()
  }

  /**
   * The goods, in whatever order they are listed, and how they reach the buyer. At the same price, another phone may have
   * changed the cart, or the shop how it delivers.
   */
  function contents() {
    const lines = listOf(pricing.preOrder?.shopList).flatMap(({ spuList }) => listOf(spuList))
    const goods = lines.map(({ spuId, specInfo, quantity }) => [spuId, specInfo, quantity].join())
    const { takeTime, deliveryTime } = options.delivery()
    return JSON.stringify([goods.sort(), pricing.request, takeTime, deliveryTime])
  }

  /** The contents when the password was asked for. Its dialog covers the order, which may change beneath it. */
  let asked = ''

  /** Whether the order may be posted now. */
  async function prepare(giftPwd?: string) {
    if (!(await options.isComplete()) || !pricing.isPriced) return false
    const gate = pricing.giftPrice && !storedPaySettings() ? 'ask' : passwordGate(pricing.giftPrice)
    if (gate === 'unset') return openPasswordFlow()
    if (gate === 'ask' && !giftPwd) {
      asked = contents()
      return options.askPassword()
    }
    if (giftPwd && contents() !== asked) return void showToast(CHANGED)

    if (gate === 'free') {
      const shown = { costs: costs(), contents: contents() }
      if (!(await pricing.orderConfirmDo())) return false
      if (costs() !== shown.costs) return void showToast('订单金额已更新，请确认后再提交')
      if (contents() !== shown.contents) return void showToast(CHANGED)
    }

    const { needUserCertified, userCertifiedPrompt } = pricing.preOrder!
    if (isOn(needUserCertified) && !isOff(globalData.AuthenticationType))
      return askForRealName({ userCertifiedPrompt })
    return pricing.isPriced && options.isComplete()
  }

  /** An order for a friend to pay is placed as WeChat Pay; the friend can pay in another way. */
  function wayToSend() {
    const way = options.way() ?? WECHAT
    return way === FRIEND ? WECHAT : way
  }

  /** The order as it is on screen. */
  function orderOf(giftPwd?: string): OrderSubmit {
    priced = pricing.preOrder!
    const { orderKey, totalPrice } = priced
    return {
      ...options.fields(),
      ...pricing.request,
      ...options.delivery(),
      orderKey,
      orderTotalPrice: totalPrice,
      paymentPursePrice: walletAmount(pricing.choices.wallet, priced),
      invoiceRemark: '',
      giftPwd,
      paymentType: wayToSend(),
    }
  }

  async function post(order?: OrderSubmit) {
    globalData.orderSubLoading = true
    noteInvoice(options.target, invoice.value, options.spuType())
    try {
      return await unwrap(postOrder(order!))
    } finally {
      globalData.orderSubLoading = false
    }
  }

  return reactive({
    invoice,
    busy: computed(() => busy.value || placing.busy.value),
    unclear: placing.unclear,
    orderSub: submit,
    resume: placing.resume,
  })
}
