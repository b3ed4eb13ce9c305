import { randomUUID } from 'node:crypto'
import { refuse } from '../protocol'
import type { Member } from './members'

export interface Bill {
  subject: string
  amount: string
  /** False once the bill has been paid in another way. */
  isDue: () => boolean
  /** True once the bill has been cancelled. */
  isClosed?: () => boolean
  /** Why the payment provider refuses the bill. */
  objection?: string
  /** Runs when the store learns of the payment. */
  paid: () => void
}

const TRANSFER_ACCOUNT = {
  payeeaccount: '1202 0214 0990 0088 001',
  payeeaccountname: '澄枫西林百货有限公司',
  payeebankname: '中国工商银行',
  payeebanksiteno: '102331000021',
  payeebanksitename: '中国工商银行杭州湖滨支行',
  payeebankopencity: '浙江省杭州市',
}

/** Makes payment data as the providers need it. A bill counts as paid only when the provider reports it. */
export class Cashier {
  private readonly open = new Map<string, Bill>()

  /** All bills that were paid, including those that the store has not learnt of yet. */
  readonly taken: Bill[] = []

  /**
   * Milliseconds until the store learns of a payment, which really takes some seconds. With `Infinity` it doesn't,
   * until a test calls the bill's `paid`.
   */
  hearsAfter = 0

  /** An area that sells something other than goods makes its own bills, by the `businessType` of the payment. */
  readonly businesses = new Map<string, (body: Record<string, unknown>, payer: Member) => Bill>()

  /** Bills that anyone who knows their `businessCode` may pay inside WeChat. */
  readonly byCode = new Map<string, Bill>()

  /** Payment data in the form of WeChat's mini programs. The cashier finds the bill by its `package1`. */
  chargeInProgram(businessCode: unknown) {
    const bill = this.byCode.get(String(businessCode)) ?? refuse('订单不存在')
    const id = randomUUID().replaceAll('-', '')
    const barCodePay = {
      timeStamp: String(Math.round(Date.now() / 1000)),
      nonceStr: id.slice(0, 16),
      package1: `prepay_id=wx${id}`,
      signType: 'RSA',
      paySign: id.toUpperCase(),
    }
    this.open.set(barCodePay.package1, bill)
    return { barCodePay }
  }

  /** The response when the app asks to pay. A bill of zero counts as paid at once. */
  charge(way: unknown, bill: Bill) {
    const paymentPrice = bill.amount
    if (Number(bill.amount) <= 0) {
      bill.paid()
      return { payData: '', paymentPrice }
    }
    const id = randomUUID().replaceAll('-', '')
    if (way === 'WX_APP') {
      const order = {
        appId: 'wxdemo0000000001',
        partnerId: '1600000001',
        prepayId: `wx${id}`,
        packageValue: 'Sign=WXPay',
        nonceStr: id.slice(0, 16),
        timeStamp: String(Math.round(Date.now() / 1000)),
        sign: id.toUpperCase(),
      }
      this.open.set(order.prepayId, bill)
      return { payData: JSON.stringify(order), paymentPrice }
    }
    if (way === 'ALI_APP') {
      const payData = `app_id=2026000000000001&method=alipay.trade.app.pay&out_trade_no=${id}&sign=${id}`
      this.open.set(payData, bill)
      return { payData, paymentPrice }
    }
    if (way === 'TRANSFER') {
      return { payData: JSON.stringify({ ...TRANSFER_ACCOUNT, tranamt: bill.amount }), paymentPrice }
    }
    refuse('不支持的支付方式')
  }

  /** Asks for WeChat's pay score in place of money; returns what WeChat's view is opened with. */
  authorise(bill: Bill) {
    const packageX = `mch_id=1600000001&package=${randomUUID().replaceAll('-', '')}`
    this.open.set(packageX, bill)
    return packageX
  }

  /** For tests: pays the newest bill, as in a payment app that has made the phone end this one. */
  payElsewhere() {
    const token = [...this.open.keys()].at(-1) ?? refuse('没有待支付的订单')
    return this.serve('POST', token)
  }

  /** The provider's side: a GET shows the bill, a POST pays it. */
  serve(method: string, token: string) {
    const bill = this.open.get(token)
    if (!bill?.isDue()) return { refusal: '订单已支付或已失效' }
    if (bill.objection) return { refusal: bill.objection }
    if (method === 'POST') {
      this.open.delete(token)
      this.taken.push(bill)
      if (!this.hearsAfter) bill.paid()
      else if (this.hearsAfter < Infinity) setTimeout(bill.paid, this.hearsAfter)
    }
    return { subject: bill.subject, amount: bill.amount }
  }
}
