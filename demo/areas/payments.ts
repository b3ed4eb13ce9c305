import type { Area } from '../routes'
import type { Bill } from '../state/cashier'

const FEE = 12
const PAYMENT_TYPES: Record<string, string> = { WX_APP: '1', ALI_APP: '2', TRANSFER: '4' }

/** A business without a book of its own is charged what it asks for, or a fee. */
const plainBill = ({ paymentPrice }: Record<string, unknown>, subject: string): Bill => ({
  subject,
  amount: Number(paymentPrice || (paymentPrice === 0 ? 0 : FEE)).toFixed(2),
  isDue: () => true,
  paid: () => {},
})

const payments: Area = ({ cashier, members, orders }) => ({
  'POST /mallapi/orderinfo/payOrder-zt': ({ member, body }) => {
    if (body.businessCode && !body.paymentWay) return cashier.chargeInProgram(body.businessCode)
    const payer = member()
    if (body.businessType) {
      const bill = cashier.businesses.get(String(body.businessType))?.(body, payer)
      const subject = body.businessType === 'PARK' ? '停车缴费' : '青禾百货'
      return cashier.charge(body.paymentWay, bill ?? plainBill(body, subject))
    }
    // The app names either orders or their items.
    const named = (body.listOrderInfo ?? []) as { id: string; orderMainId?: string }[]
    // A friend may pay an order of coupons, or the orders of one purchase.
    const coupons = cashier.byCode.get(String(named.at(0)?.orderMainId))
    if (coupons) return cashier.charge(body.paymentWay, coupons)
    const buyer = orders.together(members.all, named.at(0)?.orderMainId).at(0)?.buyer ?? payer
    const bought = orders.of(buyer)
    const due = new Set(
      named.map(
        ({ id }) =>
          bought.find(({ listOrderItem }) => listOrderItem.some((item) => item.id === id)) ??
          orders.get(buyer, id),
      ),
    )
    return cashier.charge(
      body.paymentWay,
      orders.bill(buyer, [...due], PAYMENT_TYPES[String(body.paymentWay)]),
    )
  },
})

export default payments
