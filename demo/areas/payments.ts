import { refuse } from '../protocol'
import type { Area } from '../routes'

const PAYMENT_TYPES: Record<string, string> = { WX_APP: '1', ALI_APP: '2', TRANSFER: '4' }

const payments: Area = ({ cashier, members, orders }) => ({
  'POST /mallapi/orderinfo/payOrder-zt': ({ member, body }) => {
    if (body.businessCode && !body.paymentWay) return cashier.chargeInProgram(body.businessCode)
    const payer = member()
    if (body.businessType) {
      const billFor = cashier.businesses.get(String(body.businessType)) ?? refuse('不支持的业务类型')
      return cashier.charge(body.paymentWay, billFor(body, payer))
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
