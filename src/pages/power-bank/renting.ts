import { promiseTimeout } from '@vueuse/core'
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { Properties } from '@/analytics/track'
import { attempt } from '@/api/errors'
import { payPowerbank } from '@/api/payments'
import { payDeposit, type PowerbankOrder } from '@/api/power-bank'
import type { Amount } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { whileShowing } from '@/app/dialogs'
import { beginPayment, confirmingWords } from '@/app/payments'
import { askRental } from '@/app/standings'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast, tell } from '@/platform/dialogs'
import { setQuery, usePage } from '@/platform/pages'
import { hasPayScore, openPayScore } from '@/platform/payment/score'
import { sentPayments, stepState } from '@/store/steps'
import { partsOf, targets } from '@/store/targets'
import { parseJson } from '@/utils/values'

const TIME_TO_TAKE_EFFECT = 1500

/** The package for the chat app's view; nothing where the pay score can't be used. */
async function authorisationOf(order: PowerbankOrder) {
  const response = await attempt(
    payPowerbank({
      paymentPrice: order.paymentPrice,
      paymentType: 1,
      paymentWay: 'WX_SCORE',
      powerbankOrder: order,
    }),
  )
  return parseJson<{ packageX?: string }>(response?.data?.payData)?.packageX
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

  /** The page's orders. Each may begin late, so all are asked for before the next one, and before money is taken. */
  const orderNos = () => page.options.orderNo?.split(',') ?? []
  const keepOrderNo = (orderNo: string) => setQuery(page, { orderNo: [...orderNos(), orderNo].join() })

  const reportResult = (device_result: string) => report('DeviceResult', { device_result })
  let hasBegun = false
  /** Another tab of the page has taken the cabinet's place. */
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
   * The first of these orders that has begun, maybe without the app having heard of it. The page's own ones count as soon
   * as they are paid for; any other cabinet may be jammed, and does not keep this one from renting.
   */
  async function findBegun(among = orderNos(), quiet = false) {
    const standings = await Promise.all(among.map((orderNo) => askRental(orderNo, { quiet })))
    const own = orderNos()
    return among.find((orderNo, index) =>
      own.includes(orderNo) ? ['begun', 'paid'].includes(standings[index]) : standings[index] === 'begun',
    )
  }
  const findQuietly = (among?: string[]) => attempt(findBegun(among, true))

  async function order() {
    const order = await unwrap(payDeposit(terms())).catch((error: unknown) => {
      reportResult('租借失败设备故障')
      throw error
    })
    if (!order) return void tell('暂时无法租借，请稍后再试')
    keepOrderNo(order.orderNo)
    lastOrder.value = order
    return { order, packageX: await authorisationOf(order) }
  }

  /** The pay score may be granted a moment after the shopper is back, so `payments.ts` goes on asking. */
  let authorisation: ReturnType<typeof beginPayment>

  /** Whether the rental was allowed, as far as that can be told. */
  async function askPayScore(orderNo: string, packageX: string) {
    authorisation = beginPayment([targets.rental(orderNo)], { isPayScore: true })
    // The system may end the app while the chat app is in front.
    authorisation?.open()
    const mayBeAllowed = await openPayScore(packageX)
    const check = () => promiseTimeout(TIME_TO_TAKE_EFFECT).then(() => findQuietly([orderNo]))
    const isAllowed = mayBeAllowed && Boolean(await whileShowing('加载中...', check()))
    if (isAllowed || !mayBeAllowed) authorisation?.settle()
    authorisation?.close()
    return isAllowed
  }

  const { busy, submit } = useSubmit(async () => {
    report('DeviceClick', { click_type: '租借' })
    const earlier = await whileShowing('加载中...', findBegun())
    if (earlier) return begin(earlier, '租借成功')
    const made = await whileShowing('加载中...', order())
    // Whoever has left meanwhile does not want to rent any more.
    if (!made || !isOnTop()) return
    const { orderNo } = made.order
    if (made.packageX && hasPayScore()) {
      if (await askPayScore(orderNo, made.packageX)) return begin(orderNo, '支付分租借成功')
      onChange({ step: 0, orderNo })
    }
    asksDeposit.value = true
  })

  /** While it can't be told whether a rental has begun, nothing is paid. */
  async function payWithDeposit(pay: () => Promise<void>) {
    const late = await whileShowing('支付中', findBegun())
    if (late) return begin(late, '支付分租借成功')
    // Whoever has closed the sheet meanwhile does not want to pay.
    if (!paysDeposit.value) return
    authorisation?.settle()
    await whileShowing('支付中', pay())
  }

  function failPayment() {
    void showToast('支付失败')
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
    // `payments.ts` has told the user.
    if (late) await begin(late, '租借成功', () => {})
  })

  return {
    lastOrder,
    /** Also while a page that was left is still asking for the pay score or the deposit. */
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
