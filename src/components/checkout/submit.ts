import { computed, onScopeDispose, reactive, shallowReactive, shallowRef } from 'vue'
import { handleSenOrder, type CreatedOrder } from '@/analytics/orders'
import { attempt, isReported } from '@/api/errors'
import { onlineOrderPreInvoice, type InvoiceRequest } from '@/api/invoices'
import { orderSub as postOrder } from '@/api/orders'
import type { PreOrder } from '@/api/records/checkout'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { openPasswordFlow, passwordGate, storedPaySettings } from '@/app/pay-password'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { onSheetClosed } from '@/components/kit/layout/sheet'
import type { PayParams } from '@/components/payment/businesses'
import { FRIEND, WECHAT } from '@/components/payment/ways'
import { keepOverLogin, returnAfterLogin } from '@/composables/expired-login'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast } from '@/platform/dialogs'
import { globalData } from '@/store/global-data'
import { isUserLogin } from '@/utils/login'
import { isSamePrice } from '@/utils/money'
import { filterForm } from '@/utils/text'
import { isOff, isOn, listOf } from '@/utils/values'
import { walletAmount } from './deductions'
import type { Pricing } from './pricing'
import type { Remarks } from './remarks'

export interface SubmitOptions {
  /** Whether the buyer has given all that the order needs. It tells him what is missing. */
  isComplete: () => boolean
  /** The times and pick-up points. They don't change the price, but they do change the purchase. */
  delivery: () => object
  /** What the buyer has typed, by shop. */
  remarks: Remarks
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
  /** Told before a submit goes out, and again when it was refused: whether orders may exist from now on. */
  onSubmit?: (mayExist: boolean) => void
  pay: (orders: PayParams, priced: PreOrder) => unknown
}

const ORDERS = '/pages/order/order-list/index'

const GIFT_CARDS = 6
const GIFT_CARD_CONTENT = 3

/** Says that the buyer must prove his name first, and leads him there. */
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

interface Placed {
  orders: PayParams
  priced: PreOrder
  delivery: object
  remarks: Remarks
  invoice?: InvoiceRequest
}

/** A time that was still loading when the orders were placed is no change by the buyer. */
export const isSameDelivery = (placed: object, now: object) =>
  JSON.stringify({ ...now, ...filterForm(placed) }) === JSON.stringify(now)

/** Places what `pricing` shows, once, and hands the orders to payment. */
export function useOrderSubmit(pricing: Pricing, options: SubmitOptions) {
  const invoice = shallowRef<InvoiceRequest>()
  /** By the signature of their pricing. */
  const placed = shallowReactive(new Map<string, Placed>())

  /** Whether a submit has ended without a response. */
  let mayExist = false
  /** The buyer has left the checkout, or closed the sheet that it stands in, since his last tap on the button. */
  let isClosed = false
  onScopeDispose(() => (isClosed = true))
  onSheetClosed(() => (isClosed = true))

  // A fresh checkout knows nothing of these orders, and would place them again.
  returnAfterLogin(() => (placed.size || mayExist ? ORDERS : undefined))
  keepOverLogin(
    'order',
    () =>
      invoice.value || Object.values(options.remarks).some(Boolean)
        ? { remarks: { ...options.remarks }, invoice: invoice.value }
        : undefined,
    (draft) => {
      Object.assign(options.remarks, draft.remarks)
      invoice.value = draft.invoice
    },
  )

  /** The orders that already exist for the purchase on screen. */
  const existing = computed(() => {
    const known = placed.get(pricing.signature)
    return known && isSameDelivery(known.delivery, options.delivery()) ? known : undefined
  })

  const { busy, submit } = useSubmit(async (giftPwd?: string) => {
    if (globalData.orderSubLoading || !options.isComplete() || !pricing.isPriced) return
    isClosed = false
    const result = existing.value ?? (await placeOnce(giftPwd))
    if (!result) return
    // The back key doesn't stop a submit that is on its way.
    if (isClosed) void showToast('订单已提交，请到“我的订单”支付')
    else await options.pay(result.orders, result.priced)
  })

  async function placeOnce(giftPwd?: string) {
    globalData.orderSubLoading = true
    try {
      return (await prepare(giftPwd)) ? await place(giftPwd) : undefined
    } finally {
      globalData.orderSubLoading = false
    }
  }

  /** Whether the order may be posted now. */
  async function prepare(giftPwd?: string) {
    const gate = pricing.giftPrice && !storedPaySettings() ? 'ask' : passwordGate(pricing.giftPrice)
    if (gate === 'unset') return openPasswordFlow()
    if (gate === 'ask' && !giftPwd) return options.askPassword()

    // Another time or pick-up point after the orders were placed is a new purchase, and needs a key of its own.
    const isKeyUsed = placed.delete(pricing.signature)
    if (isKeyUsed) pricing.release(pricing.signature)
    if (isKeyUsed || gate === 'free') {
      const shownTotal = pricing.preOrder!.totalPrice
      if (!(await pricing.orderConfirmDo())) return false
      if (!isSamePrice(pricing.preOrder!.totalPrice, shownTotal)) {
        return void showToast('订单金额已更新，请确认后再提交')
      }
    }

    const priced = pricing.preOrder!
    if (isOn(priced.needUserCertified) && !isOff(globalData.AuthenticationType)) return askForRealName(priced)
    return pricing.isPriced && options.isComplete()
  }

  async function place(giftPwd?: string): Promise<Placed | undefined> {
    // Read before the request: the purchase may change while it runs.
    const { signature, preOrder } = pricing
    const priced = preOrder!
    const delivery = options.delivery()
    const notes = { remarks: { ...options.remarks }, invoice: invoice.value }
    const spuType = options.spuType()
    const way = options.way() ?? WECHAT
    const paymentType = way === FRIEND ? WECHAT : way

    options.onSubmit?.(true)
    const response = await unwrap(
      postOrder({
        ...options.fields(),
        ...pricing.request,
        ...delivery,
        orderKey: priced.orderKey,
        orderTotalPrice: priced.totalPrice,
        paymentPursePrice: walletAmount(pricing.choices.wallet, priced),
        invoiceRemark: '',
        giftPwd,
        paymentType,
      }),
    ).catch(async (error: unknown) => {
      // Without a response the orders may exist. Only the same key lets the server refuse them a second time.
      if (isUnconfirmed(error)) {
        pricing.hold(signature, priced)
        mayExist = true
      }
      if (mayExist && isReported(error) && isUserLogin()) {
        void offerToCheck('订单可能已提交，请先查看订单，以免重复下单', ORDERS)
      }
      if (!mayExist) {
        options.onSubmit?.(placed.size > 0)
        // The price may have changed, or the key may have run out: the next tap submits what is on screen then.
        if (isReported(error) && isUserLogin() && !isClosed) await pricing.orderConfirmDo()
      }
      throw error
    })
    const created = listOf(response?.listOrderInfo)
    if (!created.length) return void showToast('订单提交失败，请稍后再试')

    const orders = { ...response, listOrderInfo: created.map((order) => ({ ...order })) }
    placed.set(signature, { orders, priced, delivery, ...notes })
    pricing.hold(signature, priced)
    options.onPlaced?.()
    for (const order of created) {
      handleSenOrder(
        order as unknown as CreatedOrder,
        response.paymentType ?? paymentType,
        options.activityId,
      )
      if (notes.invoice) void registerInvoice(notes.invoice, order.id, spuType)
    }
    return placed.get(signature)
  }

  // An order's remarks and invoice can't be changed afterwards, so the rows show those that were sent.
  return reactive({
    isPlaced: computed(() => Boolean(existing.value)),
    remarks: computed(() => existing.value?.remarks ?? options.remarks),
    invoice: computed({
      get: () => (existing.value ? existing.value.invoice : invoice.value),
      set: (request) => (invoice.value = request),
    }),
    busy,
    orderSub: submit,
  })
}

function registerInvoice(request: InvoiceRequest, orderId: Id, spuType?: Amount) {
  const content = Number(spuType) === GIFT_CARDS ? { invoiceClassification: GIFT_CARD_CONTENT } : {}
  return attempt(unwrap(onlineOrderPreInvoice({ ...request, ...content, orderId, spuType })))
}
