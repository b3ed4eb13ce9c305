import { computed, reactive, shallowRef } from 'vue'
import { handleSenOrder, type CreatedOrder } from '@/analytics/orders'
import { attempt, ReportedError } from '@/api/errors'
import { onlineOrderPreInvoice, type InvoiceRequest } from '@/api/invoices'
import { orderSub as postOrder } from '@/api/orders'
import type { PreOrder } from '@/api/records/checkout'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { openPasswordFlow, passwordGate, storedPaySettings } from '@/app/pay-password'
import type { PayParams } from '@/components/payment/businesses'
import { FRIEND, WECHAT } from '@/components/payment/ways'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast } from '@/platform/dialogs'
import { globalData } from '@/store/global-data'
import { isSamePrice } from '@/utils/money'
import { isOff, isOn, listOf } from '@/utils/values'
import { walletAmount } from './deductions'
import type { Pricing } from './pricing'

export interface SubmitOptions {
  /** Whether the buyer has given all that the order needs. It tells him what is missing. */
  isComplete: () => boolean
  /** The times and pick-up points. They don't change the price, but they do change the purchase. */
  delivery: () => object
  /** The other fields that only the submit carries. */
  fields: () => object
  /** The way that is chosen in the payment component. */
  way: () => number | undefined
  spuType: () => Amount | undefined
  /** The flash sale that analytics credits with the order. */
  activityId?: Id
  /** Shows the password dialog, which submits again with the password. */
  askPassword: () => void
  onPlaced?: () => void
  pay: (orders: PayParams, priced: PreOrder) => unknown
}

const GIFT_CARDS = 6
const GIFT_CARD_CONTENT = 3

async function askForRealName({ userCertifiedPrompt = '' }: PreOrder) {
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
  const invoice = shallowRef<InvoiceRequest>()
  const purchase = computed(() => pricing.signature + JSON.stringify(options.delivery()))
  const placed = new Map<string, { orders: PayParams; priced: PreOrder }>()
  /** The key of a submit that got no response. Its orders may exist, and only the same key lets the server tell. */
  let unansweredKey: string | undefined

  const { busy, submit } = useSubmit(async (giftPwd?: string) => {
    if (globalData.orderSubLoading || !options.isComplete() || !pricing.isPriced) return
    const submitted = purchase.value
    if (!placed.has(submitted)) {
      globalData.orderSubLoading = true
      try {
        if ((await prepare(giftPwd)) && purchase.value === submitted) await place(giftPwd)
      } finally {
        globalData.orderSubLoading = false
      }
    }
    const result = placed.get(submitted)
    if (result) await options.pay(result.orders, result.priced)
  })

  async function prepare(giftPwd?: string) {
    const gate = pricing.giftPrice && !storedPaySettings() ? 'ask' : passwordGate(pricing.giftPrice)
    if (gate === 'unset') return openPasswordFlow()
    if (gate === 'ask' && !giftPwd) return options.askPassword()

    const shown = pricing.preOrder!
    // Another time or pick-up point after the orders were placed is a new purchase, and needs a key of its own.
    const isKeyUsed = pricing.forgetOrdered(pricing.signature)
    if (isKeyUsed || (gate === 'free' && shown.orderKey !== unansweredKey)) {
      if (!(await pricing.orderConfirmDo())) return false
      if (!isSamePrice(pricing.preOrder!.totalPrice, shown.totalPrice)) {
        return void showToast('订单金额已更新，请确认后再提交')
      }
    }

    const priced = pricing.preOrder!
    if (isOn(priced.needUserCertified) && !isOff(globalData.AuthenticationType)) return askForRealName(priced)
    return options.isComplete()
  }

  async function place(giftPwd?: string) {
    // Read before the request: the buyer may change his choices while it runs.
    const [submitted, signature, priced] = [purchase.value, pricing.signature, pricing.preOrder!]
    const [wantedInvoice, spuType] = [invoice.value, options.spuType()]
    const way = options.way() ?? WECHAT
    const paymentType = way === FRIEND ? WECHAT : way

    const orders = await post({
      ...options.fields(),
      ...pricing.request,
      ...options.delivery(),
      orderKey: priced.orderKey,
      orderTotalPrice: priced.totalPrice,
      paymentPursePrice: walletAmount(pricing.choices.wallet, priced),
      invoiceRemark: '',
      giftPwd,
      paymentType,
    })
    const created = listOf(orders?.listOrderInfo)
    if (!created.length) return showToast('订单提交失败，请稍后再试')

    placed.set(submitted, {
      orders: { ...orders, listOrderInfo: created.map((order) => ({ ...order })) },
      priced,
    })
    pricing.markOrdered(signature, priced)
    options.onPlaced?.()
    for (const order of created) {
      handleSenOrder(order as unknown as CreatedOrder, orders.paymentType ?? paymentType, options.activityId)
      if (wantedInvoice) void registerInvoice(wantedInvoice, order.id, spuType)
    }
  }

  async function post(order: Record<string, unknown> & { orderKey: string }) {
    try {
      return await unwrap(postOrder(order))
    } catch (error) {
      if (error instanceof ReportedError && error.code === undefined) unansweredKey = order.orderKey
      throw error
    }
  }

  return reactive({ invoice, busy, orderSub: submit })
}

function registerInvoice(request: InvoiceRequest, orderId: Id, spuType?: Amount) {
  const content = Number(spuType) === GIFT_CARDS ? { invoiceClassification: GIFT_CARD_CONTENT } : {}
  return attempt(unwrap(onlineOrderPreInvoice({ ...request, ...content, orderId, spuType })))
}
