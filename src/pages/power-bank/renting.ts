import { ref, shallowRef } from 'vue'
import type { Properties } from '@/analytics/track'
import { attempt } from '@/api/errors'
import { payPowerbank } from '@/api/payments'
import { orderDetailsQuietly, payDeposit, type PowerbankOrder } from '@/api/power-bank'
import type { Amount } from '@/api/records/result'
import { unwrap, type RequestOptions } from '@/api/request'
import { whileShowing } from '@/app/dialogs'
import { useDelay } from '@/composables/delay'
import { keepOverLogin } from '@/composables/expired-login'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast, tell } from '@/platform/dialogs'
import { hasPayScore, openPayScore } from '@/platform/payment/score'
import { parseJson } from '@/utils/values'

const GRANTED = '7'
const RUNNING = 1
const TIME_TO_TAKE_EFFECT = 1500

/** Whether the pay score was granted, or the deposit has arrived. */
async function isTaken({ orderNo }: PowerbankOrder, options?: RequestOptions) {
  const order = await unwrap(orderDetailsQuietly(orderNo, options))
  return String(order?.status) === GRANTED || Number(order?.rentStatus) === RUNNING
}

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
  /** What was asked for last. It may have begun without the app having heard of it. */
  const lastOrder = shallowRef<PowerbankOrder>()
  const asksDeposit = ref(false)
  const paysDeposit = ref(false)
  const delay = useDelay()
  const { isOnTop } = useNavigation()
  let hasBegun = false

  const reportResult = (device_result: string) => report('DeviceResult', { device_result })

  function begin({ orderNo }: PowerbankOrder, how: string) {
    if (hasBegun) return
    hasBegun = true
    asksDeposit.value = paysDeposit.value = false
    reportResult(how)
    onChange({ step: 2, orderNo })
  }

  async function rent() {
    report('DeviceClick', { click_type: '租借' })
    if (lastOrder.value && (await isTaken(lastOrder.value))) return begin(lastOrder.value, '租借成功')
    lastOrder.value = undefined
    let order: PowerbankOrder | null
    try {
      order = await unwrap(payDeposit(terms()))
    } catch (error) {
      reportResult('租借失败设备故障')
      throw error
    }
    if (!order) return tell('暂时无法租借，请稍后再试')
    lastOrder.value = order

    const packageX = await authorisationOf(order)
    // Whoever has left meanwhile does not want to rent any more.
    if (!isOnTop()) return
    if (packageX && hasPayScore()) {
      await openPayScore(packageX)
      await delay(TIME_TO_TAKE_EFFECT)
      if (await attempt(isTaken(order, { errModalHide: true }))) return begin(order, '支付分租借成功')
      onChange({ step: 0, orderNo: order.orderNo })
    }
    asksDeposit.value = true
  }
  const { busy, submit } = useSubmit(() => whileShowing('加载中...', rent()))

  /** The pay score may have been granted a moment too late to be seen. While that can't be told, nothing is paid. */
  async function payWithDeposit(pay: () => Promise<void>) {
    const order = lastOrder.value!
    if (await isTaken(order)) begin(order, '支付分租借成功')
    else await whileShowing('支付中', pay())
  }

  async function finish() {
    const order = lastOrder.value!
    paysDeposit.value = false
    await tell('支付成功')
    begin(order, '租借成功')
  }

  function failPayment() {
    void showToast('支付失败')
    reportResult('租借失败未支付')
    paysDeposit.value = false
  }

  /** The money may have moved: the order says whether the rental runs. */
  async function lookAgain() {
    const order = lastOrder.value!
    paysDeposit.value = false
    if (await attempt(isTaken(order))) begin(order, '租借成功')
  }

  keepOverLogin(
    'rental',
    () => lastOrder.value,
    (order) => {
      lastOrder.value = order
      void lookAgain()
    },
  )

  return {
    lastOrder,
    busy,
    rent: submit,
    asksDeposit,
    paysDeposit,
    payWithDeposit,
    finish,
    failPayment,
    lookAgain,
  }
}
