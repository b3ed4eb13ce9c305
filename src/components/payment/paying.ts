import { onScopeDispose, ref } from 'vue'
import { isRefusal, isReported } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { Amount, ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import {
  BUSINESSES,
  costsNothing,
  orderIdsOf,
  targetsOf,
  type Business,
  type PayParams,
} from '@/app/payments/businesses'
import { beginPayment } from '@/app/payments/payments'
import { CONFIRMING } from '@/app/steps/unconfirmed'
import { onSheetClosed } from '@/composables/sheet'
import { showToast } from '@/platform/dialogs'
import {
  getCurrentPages,
  onUnload,
  pageUrl,
  refreshShown,
  replacePage,
  topPage,
  usePage,
  type Page,
} from '@/platform/pages'
import { requestPayment, type PaymentFailure } from '@/platform/payment'
import { blockTaps } from '@/platform/taps'
import { stepState, whenRead } from '@/store/steps'
import { hasAmount } from '@/utils/money'
import { listOf, parseJson } from '@/utils/values'
import { followOverLogin } from './over-login'
import { reportFailure, sheetOrderOf } from './sheet'
import type { BankAccountInfo } from './TransferSheet.vue'
import { FRIEND, TRANSFER, WECHAT, WIRE_NAMES } from './ways'

interface Host {
  way: () => number
  business: () => Business
  /** The host only wants to know the outcome, and navigates by itself. */
  isCallBack: () => boolean
  /** Where the host goes on once this is paid: the app may be ended meanwhile, and then leads there itself. */
  next: (order: PayParams) => string | undefined
  /** It can come late, when the host already pays something else. */
  success: (paid: PayParams) => void
  fail: (reason: PaymentFailure) => void
  /** Nobody knows yet whether the money has moved. A `success` may follow. */
  unknown: () => void
  showAccount: (account: BankAccountInfo) => void
}

/** The last step of a payment. It runs after the lock is released, so that a listener can start another payment. */
type Outcome = (() => unknown) | undefined

interface SheetPayment {
  way: number
  payData: string
  order: PayParams
  /** What the server asks for, which it knows also where the host does not. */
  price?: Amount
  orderType?: Amount | null
  payment: NonNullable<ReturnType<typeof beginPayment>>
}

/** What costs nothing is paid by the request itself, which can't be called back. Its response is the store's last word. */
function followFree(payment: SheetPayment['payment'], request: Promise<ApiResult>) {
  payment.open()
  void request.then(
    (response) => {
      if (succeeded(response)) payment.succeed()
      payment.settle()
    },
    (error) => isRefusal(error) && payment.settle(),
  )
}

/** The user has paid and is elsewhere by now. */
function announceSuccess() {
  void showToast('支付成功', { icon: 'success' })
  refreshShown()
}

/** Runs one payment at a time, from the request to the page that shows its result. */
export function usePaying(host: Host) {
  const page = usePage()
  const isPaying = ref(false)

  const rules = () => BUSINESSES[host.business()]
  const paidBy = (order: PayParams) => targetsOf(order, host.business())
  const nextOf = (order: PayParams, way: number) =>
    host.isCallBack() ? host.next(order) : rules().paidPage?.(order, way)

  let isGone = false
  const isLeft = () => isGone || page.state === 'leaving'
  /** The user is on another page, where no payment may surprise them. */
  const hasGoneOn = () => page !== topPage.value

  let allowTaps = () => {}
  /** Calls the payment off while its data is still awaited. After that, only the provider knows how it ends. */
  let backOut = () => {}
  onSheetClosed(() => backOut())
  onUnload(() => backOut())
  onScopeDispose(() => {
    isGone = true
    backOut()
    allowTaps()
  })

  /** Resolves with whether the payment has led on, to a page or a sheet. Otherwise what is to be paid still waits. */
  async function once(task: (way: number) => Promise<Outcome> | Outcome) {
    if (isPaying.value || isLeft()) return false
    isPaying.value = true
    allowTaps = blockTaps(page)
    let outcome: Outcome
    try {
      outcome = await task(host.way())
    } catch (error) {
      // A failed request has shown its dialog; unreadable payment data ends the payment without one.
      if (!isReported(error)) reportError(error)
    }
    allowTaps()
    isPaying.value = false
    outcome?.()
    return outcome !== undefined
  }

  /** The paying page, and later the page that has replaced it. */
  let resultSlot: Page = page

  function leadTo(url: string) {
    const index = getCurrentPages().indexOf(resultSlot)
    if (!replacePage(resultSlot, url)) return false
    resultSlot = getCurrentPages()[index] ?? resultSlot
    return true
  }

  /** Opens the result in place of the paying page. A link may have opened its page above that, where a toast tells. */
  function showPaid(url: string) {
    if (!leadTo(url)) return false
    if (resultSlot !== topPage.value) announceSuccess()
    return true
  }

  /** A friend pays orders of one purchase, which may have others. */
  function askFriend(order: PayParams): Outcome {
    const { listOrderInfo, paymentPrice: price = '' } = order
    const purchases = new Set(
      listOf(listOrderInfo)
        .map(({ orderMainId }) => orderMainId)
        .filter(Boolean),
    )
    if (purchases.size !== 1) return void showToast('找人代付每次只能支付一笔订单')
    const [orderOn] = purchases
    const orders = orderIdsOf(order).join() || undefined
    return () => leadTo(pageUrl('/pages/prepaid/pay-me/index', { price, orderOn, orders }))
  }

  /** Undefined when something else is on its way there, which the buyer is told. */
  function begin(order: PayParams, next?: string) {
    const targets = paidBy(order)
    const payment = beginPayment(targets, { from: page.fullPath, next })
    const isConfirming = targets.some((target) => stepState(target) === 'confirming')
    if (!payment) void showToast(isConfirming ? CONFIRMING : '订单正在处理中，请稍后查看')
    return payment
  }

  async function pay(
    way: number,
    order: PayParams,
    dropPrice = false,
    orderType?: Amount | null,
  ): Promise<Outcome> {
    const paymentWay = WIRE_NAMES[way]
    const { ask } = rules()
    if (!paymentWay || !ask) return
    const leaving = new AbortController()
    backOut = () => leaving.abort()
    const { signal } = leaving
    // After a payment that failed, the next tap may come before the orders have been read again.
    const reading = whenRead(paidBy(order))
    if (reading) await reading
    const payment = begin(order, nextOf(order, way))
    if (!payment) return
    const isFree = costsNothing(order)

    try {
      if (signal.aborted) return
      const asking = ask(order, { paymentType: 1, paymentWay }, { dropPrice, signal })
      if (isFree) followFree(payment, asking)
      const backedOut = new Promise<undefined>((resolve) =>
        signal.addEventListener('abort', () => resolve(undefined)),
      )
      const response = await Promise.race([asking, backedOut])
      if (!response) {
        if (isFree) void asking.then((late) => succeeded(late) && announceSuccess()).catch(() => {})
        return
      }
      const details = await unwrap(response)
      if (isFree) return takeFree(order)
      if (hasGoneOn() || payment.isOverMeanwhile()) return

      const { payData, paymentPrice: price } = details
      if (way === TRANSFER) {
        const account = parseJson<BankAccountInfo>(payData)
        return account && (() => host.showAccount(account))
      }
      return await openSheet({ way, payData, order, price, orderType, payment })
    } finally {
      payment.close()
    }
  }

  function takeFree(order: PayParams): Outcome {
    const { paidPage } = rules()
    if (!paidPage || (host.isCallBack() && !order.listOrderInfo?.length)) return () => host.success(order)
    return () => showPaid(paidPage(order))
  }

  async function openSheet({
    way,
    payData,
    order,
    price,
    orderType,
    payment,
  }: SheetPayment): Promise<Outcome> {
    const priced = hasAmount(order.paymentPrice) ? order : { ...order, paymentPrice: price }
    const next = nextOf(priced, way)
    const leadOnAfterLogin = followOverLogin(page, paidBy(order))

    /** The user may have left the page by then, or the payment may have been given up for want of a result. */
    function succeed() {
      if (!host.isCallBack() && next && showPaid(next)) return
      leadOnAfterLogin(next, { tells: host.isCallBack() })
      if (host.isCallBack() && !isLeft()) return host.success(order)
      const { value: top } = topPage
      // The page was opened anew meanwhile, and would offer the same again.
      if (next && top?.fullPath === page.fullPath) replacePage(top, next)
      announceSuccess()
    }

    const sheetOrder = sheetOrderOf(way, payData)
    // The system may end the app while the payment app is in front.
    payment.open()
    const failure = await requestPayment(sheetOrder, {
      // The store may have told of it before.
      onLateSuccess: () => payment.succeed() && succeed(),
    }).then(
      () => undefined,
      (reason: PaymentFailure) => reason,
    )
    if (!failure) payment.succeed()
    else if (failure.kind !== 'uncertain') payment.settle()
    return failure ? endUnpaid(failure, orderType) : succeed
  }

  async function endUnpaid(failure: PaymentFailure, orderType?: Amount | null): Promise<Outcome> {
    const isUncertain = failure.kind === 'uncertain'
    if (host.isCallBack() && !isUncertain) return () => host.fail(failure)
    // A user who may have paid must be warned against paying twice, in any mode and on any page.
    if (isUncertain || !isLeft()) await reportFailure(failure)
    const url = host.isCallBack() ? undefined : rules().unpaidPage?.(orderType)
    if (url) return () => leadTo(url)
    if (isUncertain) return isLeft() ? refreshShown : host.unknown
  }

  /** A payment whose data the host has asked for. */
  async function payWith(way: number, payData: string, order: PayParams) {
    if (hasGoneOn()) return
    const payment = begin(order, host.next(order))
    if (!payment) return
    try {
      return await openSheet({ way, payData, order, payment })
    } finally {
      payment.close()
    }
  }

  return {
    isPaying,
    /** An order of the mall that stays unpaid is on the list of its `orderType`. */
    payOrder: (order: PayParams, dropPrice?: boolean, orderType?: Amount | null) =>
      once((way) => {
        if (way !== FRIEND) return pay(way, order, dropPrice, orderType)
        return costsNothing(order) ? pay(WECHAT, order, dropPrice, orderType) : askFriend(order)
      }),
    payment: (order: PayParams, dropPrice?: boolean) => once((way) => pay(way, order, dropPrice)),
    weChatPayOther: (payData: string, order: PayParams = {}) => once((way) => payWith(way, payData, order)),
  }
}
