import type { OrderInfo, OrderItem } from '@/api/records/order'
import { findGoods, shops } from '../goods'
import { Refusal } from '../protocol'
import type { Area } from '../store'

interface Order extends OrderInfo {
  id: string
  memberId: string
}

/** An order that waits for its payment: a variant of some goods, by SKU id. */
function unpaid(id: string, memberId: string, ...skuIds: string[]): Order {
  const items = skuIds.map((skuId, place): OrderItem => {
    const goods = findGoods(skuId.slice(0, 4))!
    const sku = goods.skus.find((each) => each.id === skuId)!
    return {
      id: `${id}${place + 1}`,
      orderId: id,
      orderMainId: `M${id}`,
      spuId: goods.id,
      skuId,
      spuName: goods.name,
      specInfo: sku.specInfo,
      picUrl: goods.picUrls![0],
      quantity: 1,
      salesPrice: sku.salesPrice!,
      paymentPrice: sku.salesPrice!,
      shopId: shops[goods.shop].id,
    }
  })
  const price = items.reduce((sum, item) => sum + Math.round(Number(item.paymentPrice) * 100), 0) / 100
  return {
    id,
    memberId,
    orderMainId: `M${id}`,
    isPay: '0',
    orderType: '0',
    salesPrice: price.toFixed(2),
    paymentPrice: price.toFixed(2),
    listOrderItem: items,
  }
}

const FEE = 12

export const orderArea: Area = ({ members, cashier }) => {
  const ready = members.all[0].id
  const orders = [
    unpaid('9001', ready, '500101', '500201'),
    unpaid('9002', ready, '501401'),
    unpaid('9003', ready, '502901'),
  ]

  const ofMember = (id: unknown, memberId: string) => {
    const found = orders.find((order) => order.id === String(id) && order.memberId === memberId)
    if (!found) throw new Refusal(1, '订单不存在')
    return found
  }

  /** What is paid without a book of its own is charged as it is asked, or a fee. */
  const charge = (body: Record<string, unknown>, subject: string) =>
    cashier.charge(body.paymentWay, {
      subject,
      amount: Number(body.paymentPrice || (body.paymentPrice === 0 ? 0 : FEE)).toFixed(2),
      isDue: () => true,
      paid: () => {},
    })

  return {
    'POST /mallapi/orderinfo/payOrder-zt': ({ member, body }) => {
      const { id: memberId } = member()
      if (body.businessType) return charge(body, body.businessType === 'PARK' ? '停车缴费' : '青禾百货')
      const named = (body.listOrderInfo ?? []) as { id: string; orderId?: string }[]
      const paid = new Set(named.map(({ id, orderId }) => ofMember(orderId ?? id, memberId)))
      if (!paid.size) throw new Refusal(1, '没有需要支付的订单')
      const isDue = () => [...paid].every((order) => order.isPay === '0')
      if (!isDue()) throw new Refusal(1, '订单已支付')
      const cents = [...paid].reduce((sum, order) => sum + Math.round(Number(order.paymentPrice) * 100), 0)
      return cashier.charge(body.paymentWay, {
        subject: `青禾百货 订单 ${[...paid].map(({ id }) => id).join('、')}`,
        amount: (cents / 100).toFixed(2),
        isDue,
        paid: () => {
          for (const order of paid) Object.assign(order, { isPay: '1', status: '1' })
        },
      })
    },

    'POST /mallapi/memberactivityorder/payActivityOrder-zt': ({ member, body }) =>
      member() && charge(body, '会员活动报名'),

    'POST /mallapi/powerbankorder/payPowerbankOrder': ({ member, body }) =>
      member() && charge(body, '青禾充电'),
  }
}
