import { onScopeDispose, ref } from 'vue'
import { succeeded } from '@/api/parts'
import { showToast } from '@/platform/dialogs'
import { getCurrentPages, onUnload, pageUrl, replacePage, usePage, type Page } from '@/platform/pages'
import { requestPayment, type PaymentFailure } from '@/platform/payment'
import { blockTaps } from '@/platform/taps'
import { hasAmount } from '@/utils/money'
import { parseJson } from '@/utils/values'
import { askPayment, paidPage, unpaidPage, type BusinessType, type PayParams } from './businesses'
import { reportFailure, sheetOrderOf } from './sheet'
import type { BankAccountInfo } from './TransferSheet.vue'
import { FRIEND, TRANSFER, WIRE_NAMES } from './ways'

interface Host {
  way: () => number
  /** The host only wants `success` or `fail`, and navigates by itself. */
  isCallBack: () => boolean
  success: () => void
  fail: () => void
  showAccount: (account: BankAccountInfo) => void
}

/** The last step of a payment. It runs after the lock is released, so that a listener can start another payment. */
type Outcome = (() => unknown) | undefined

/** Runs one payment at a time, from the request to the page that shows its result. */
export function usePaying(host: Host) {
  const page = usePage()
  const isLeft = () => page.state === 'leaving'
  const isPaying = ref(false)

  let allowTaps = () => {}
  // The back key can close the page while a response is outstanding.
  onUnload(() => allowTaps())
  onScopeDispose(() => allowTaps())

  async function once(task: (way: number) => Promise<Outcome> | Outcome) {
    if (isPaying.value) return
    isPaying.value = true
    if (!isLeft()) allowTaps = blockTaps()
    let outcome: Outcome
    try {
      outcome = await task(host.way())
    } catch {
      // A failed request has shown its dialog; unreadable payment data ends the payment without one.
    }
    allowTaps()
    isPaying.value = false
    outcome?.()
  }

  /** The paying page, and later the page that has replaced it. */
  let resultSlot: Page = page

  const leadTo = (url: string) => () => {
    const index = getCurrentPages().indexOf(page)
    if (replacePage(page, url)) resultSlot = getCurrentPages()[index] ?? page
  }

  /** A friend pays one order; its items all name it. */
  function askFriend({ listOrderInfo = [], paymentPrice = '' }: PayParams): Outcome {
    const orders = new Set(listOrderInfo.map(({ orderMainId }) => orderMainId).filter(Boolean))
    if (orders.size !== 1) return () => showToast('找人代付每次只能支付一笔订单')
    return leadTo(pageUrl('/pages/prepaid/pay-me/index', { price: paymentPrice, orderOn: [...orders][0]! }))
  }

  async function pay(
    way: number,
    order: PayParams,
    dropPrice = false,
    business?: BusinessType,
  ): Promise<Outcome> {
    const paymentWay = WIRE_NAMES[way]
    if (!paymentWay) return
    const response = await askPayment(order, paymentWay, dropPrice, business)
    if (!succeeded(response) || isLeft()) return
    const isPriced = hasAmount(order.paymentPrice)
    if (isPriced && Number(order.paymentPrice) <= 0) return takeFree(order, business)

    const { payData, paymentPrice } = response.data
    // The server knows the price where the host does not.
    if (way !== TRANSFER)
      return openSheet(way, payData, isPriced ? order : { ...order, paymentPrice }, business)
    const account = parseJson<BankAccountInfo>(payData)
    return account && (() => host.showAccount(account))
  }

  /** What costs nothing is paid by the request itself. */
  function takeFree(order: PayParams, business: BusinessType): Outcome {
    if (host.isCallBack() && !order.listOrderInfo?.length) return host.success
    return leadTo(paidPage(business === 'EastGatePark' ? { ...order, paymentPrice: 0 } : order, business))
  }

  async function openSheet(
    way: number,
    payData: string,
    order: PayParams = {},
    business?: BusinessType,
  ): Promise<Outcome> {
    const onLateSuccess = () => finishLate(order, business, way)
    const failure = await requestPayment(sheetOrderOf(way, payData), { onLateSuccess }).then(
      () => undefined,
      (reason: PaymentFailure) => reason,
    )
    if (!failure) return host.isCallBack() ? host.success : leadTo(paidPage(order, business, way))

    // Whoever may have paid must be warned against paying twice, in any mode and on any page.
    if (failure.isUncertain || (!host.isCallBack() && !isLeft())) await reportFailure(failure)
    if (host.isCallBack()) return host.fail
    const url = unpaidPage(business)
    return url ? leadTo(url) : undefined
  }

  /** The payment was taken for cancelled and has succeeded after all. Where its page is gone, a toast says so. */
  function finishLate(order: PayParams, business: BusinessType, way: number) {
    if (host.isCallBack()) host.success()
    const isShown = host.isCallBack() ? !isLeft() : replacePage(resultSlot, paidPage(order, business, way))
    if (!isShown) void showToast('支付成功', { icon: 'success' })
  }

  return {
    isPaying,
    payOrder: (order: PayParams, dropPrice?: boolean, business?: BusinessType) =>
      once((way) => (way === FRIEND ? askFriend(order) : pay(way, order, dropPrice, business))),
    payment: (order: PayParams, dropPrice?: boolean, business?: BusinessType) =>
      once((way) => pay(way, order, dropPrice, business)),
    weChatPayOther: (payData: string, order?: PayParams, business?: BusinessType) =>
      once((way) => openSheet(way, payData, order, business)),
  }
}
