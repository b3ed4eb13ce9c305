import { promiseTimeout } from '@vueuse/core'
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { Properties } from '@/analytics/track'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { payPowerbank } from '@/api/payments'
import { payDeposit, type PowerbankOrder } from '@/api/power-bank'
import type { Amount } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { whileShowing } from '@/app/dialogs'
import { beginPayment, confirmingWords } from '@/app/payments/payments'
import { askRental, rentalStanding } from '@/app/payments/standings'
import { failureWords } from '@/components/payment/sheet'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast, tell } from '@/platform/dialogs'
import { setQuery, usePage } from '@/platform/pages'
import type { PaymentFailure } from '@/platform/payment'
import { hasPayScore, openPayScore } from '@/platform/payment/score'
import { writeStorage } from '@/platform/storage'
import { sentPayments, stepState } from '@/store/steps'
import { partsOf, targets } from '@/store/targets'
import { parseJson } from '@/utils/values'

const TIME_TO_TAKE_EFFECT = 1500

/** The data that WeChat's pay-score view is opened with; undefined where the pay score can't be used. */
async function authorisationOf(order: PowerbankOrder) {
  const response = await attempt(
    payPowerbank({
      paymentPrice: order.paymentPrice,
      paymentType: 1,
      paymentWay: 'WX_SCORE',
      powerbankOrder: order,
    }),
  )
  const payment = succeeded(response) ? response.data : undefined
  return parseJson<{ packageX?: string }>(payment?.payData)?.packageX
}

/** Step 2: the rental has begun. Step 0: it was not allowed on the pay score. */
export interface RentalChange {
  step: 0 | 2
  orderNo: string
}

interface RentingOptions {
  /** The cabinet, and the deposit that it takes now. */
  terms: () => { equipmentNo: string; depositPaid: Amount }
  onChange: (change: RentalChange) => void
  report: (event: string, properties: Properties) => void
}

/** Rents a power bank: on the pay score or, where that is refused or can't be used, for a deposit. */
export function useRenting({ terms, onChange, report }: RentingOptions) {
  const page = usePage()
  const { isOnTop } = useNavigation()
  const lastOrder = shallowRef<PowerbankOrder>()
  const asksDeposit = ref(false)
  const paysDeposit = ref(false)

  /** The orders made on this page. Each may begin late, so all are checked before a new one, and before a payment. */
  const orderNos = () => page.options.orderNo?.split(',') ?? []
  /** Those of them that nobody can have paid, as no payment was opened since. */
  const unpaid = new Set<string>()
  const keepOrderNo = (orderNo: string) => setQuery(page, { orderNo: [...orderNos(), orderNo].join() })

  const reportResult = (device_result: string) => report('DeviceResult', { device_result })
  let hasBegun = false
  /** Whether another tab of the page has replaced this one. */
  let isGone = false
  onScopeDispose(() => (isGone = true))

  async function begin(orderNo: string, how: string, inform?: () => unknown) {
    if (hasBegun) return
    hasBegun = true
    asksDeposit.value = paysDeposit.value = false
    if (inform) await inform()
    else if (isGone || !isOnTop()) void showToast('充电宝租借成功', { icon: 'success' })
    reportResult(how)
    onChange({ step: 2, orderNo })
  }

  /**
   * The first of these orders whose rental has begun, even if the app was not told. This page's own orders count as
   * soon as they are paid. For others the cabinet may be jammed, which must not prevent a new rental.
   */
  async function findBegun(among = orderNos(), quiet = false) {
    const standings = await Promise.all(among.map((orderNo) => askRental(orderNo, { quiet })))
    const paid = among.filter((_, index) => standings[index] === 'paid')
    const isWrong = paid.some((orderNo) => unpaid.has(orderNo))
    if (isWrong) writeStorage('namesUnpaidDeposits', true)
    const own = orderNos()
    return among.find(
      (orderNo, index) =>
        standings[index] === 'begun' || (!isWrong && paid.includes(orderNo) && own.includes(orderNo)),
    )
  }
  const findQuietly = (among?: string[]) => attempt(findBegun(among, true))

  async function order() {
    const order = await unwrap(payDeposit(terms())).catch((error: unknown) => {
      reportResult('租借失败设备故障')
      throw error
    })
    if (!order) return void tell('暂时无法租借，请稍后再试')
    unpaid.add(order.orderNo)
    // Found out at once: after a reload nobody knows any more that the order is unpaid.
    if (rentalStanding(order) === 'paid') await findQuietly([order.orderNo])
    keepOrderNo(order.orderNo)
    lastOrder.value = order
    return { order, packageX: await authorisationOf(order) }
  }

  /** Set while it is unknown whether the pay score was granted: `payments.ts` then goes on asking. */
  let authorisation: ReturnType<typeof beginPayment>

  /** Opens the pay score, and returns whether the rental was allowed, as far as is known by then. */
  async function askPayScore(orderNo: string, packageX: string) {
    authorisation = beginPayment([targets.rental(orderNo)], { isPayScore: true })
    // The phone may end the app while WeChat is in front.
    authorisation?.open()
    const wasCancelled = !(await openPayScore(packageX))
    const check = () => promiseTimeout(TIME_TO_TAKE_EFFECT).then(() => findQuietly([orderNo]))
    // Who leaves WeChat's view by its back button may have allowed the rental before, whatever WeChat says.
    const isAllowed = Boolean(await whileShowing('加载中...', check()))
    if (isAllowed || wasCancelled) authorisation?.settle()
    authorisation?.close()
    return isAllowed
  }

  const { busy, submit } = useSubmit(async () => {
    report('DeviceClick', { click_type: '租借' })
    const earlier = await whileShowing('加载中...', findBegun())
    if (earlier) return begin(earlier, '租借成功')
    const made = await whileShowing('加载中...', order())
    // If the member has left the page meanwhile, nothing is rented.
    if (!made || !isOnTop()) return
    const { orderNo } = made.order
    if (made.packageX && hasPayScore()) {
      if (await askPayScore(orderNo, made.packageX)) return begin(orderNo, '支付分租借成功')
      onChange({ step: 0, orderNo })
    }
    asksDeposit.value = true
  })

  /** Pays only if no rental has begun. If that can't be checked, nothing is paid. */
  async function payWithDeposit(pay: () => Promise<void>) {
    const late = await whileShowing('支付中', findBegun())
    if (late) return begin(late, '支付分租借成功')
    // The member has closed the sheet meanwhile.
    if (!paysDeposit.value) return
    authorisation?.settle()
    unpaid.clear()
    await whileShowing('支付中', pay())
  }

  function failPayment(reason: PaymentFailure) {
    void showToast(failureWords(reason))
    reportResult('租借失败未支付')
    paysDeposit.value = false
  }

  /** Rentals whose deposit or pay score may still come through, whichever page they were begun on. */
  const unsettled = computed(() =>
    sentPayments().filter((target) => partsOf(target).kind === targets.rental.all),
  )
  const awaited = computed(() => unsettled.value.find((target) => stepState(target) !== 'free'))
  watch(unsettled, async (now, before) => {
    const ended = before.filter((target) => !now.includes(target)).map((target) => partsOf(target).id)
    const late = ended.length && (await findQuietly(ended))
    // `payments.ts` has told the user already.
    if (late) await begin(late, '租借成功', () => {})
  })

  return {
    lastOrder,
    /** Also true while a page that was left is still asking for the pay score or the deposit. */
    busy: computed(() => busy.value || unsettled.value.some((target) => stepState(target) === 'pending')),
    rent: submit,
    awaited,
    awaitedWords: computed(() => awaited.value && confirmingWords(awaited.value)),
    findQuietly,
    asksDeposit,
    paysDeposit,
    payWithDeposit,
    finish: () => begin(lastOrder.value!.orderNo, '租借成功', () => tell('支付成功')),
    failPayment,
  }
}
