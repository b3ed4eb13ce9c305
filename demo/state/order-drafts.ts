import { refuse } from '../protocol'
import { spread, storeTime, sum, timeText, yuan } from './basics'
import type { Catalogue } from './catalogue'
import type { Member } from './members'
import type { Order, OrderItem, Purchase, PurchaseLine } from './order-records'

const MINUTES_TO_PAY = 30

function draftItem(catalogue: Catalogue, line: PurchaseLine) {
  const { goods, sku } = catalogue.sku(line.skuId)
  const item = {
    shopId: goods.shopId,
    spuId: goods.id,
    spuName: goods.name,
    specInfo: sku.specInfo,
    picUrl: sku.picUrl,
    quantity: 1,
    salesPrice: sku.salesPrice,
    paymentPromotionsPrice: 0,
    paymentCouponPrice: 0,
    paymentPoints: (sku.goodsPoints ?? 0) * (line.quantity ?? 1),
    paymentPointsPrice: 0,
    status: '0',
    isDiy: 0,
    ...line,
  }
  const reductions = item.paymentPromotionsPrice + item.paymentCouponPrice + item.paymentPointsPrice
  const paymentPrice = yuan(item.salesPrice * item.quantity - reductions)
  if (!(paymentPrice >= 0)) refuse('订单金额有误')
  return { ...item, paymentPrice }
}

/** Splits a purchase into one order for each shop and adds up their amounts. Changes no book. */
export function draftOrders(catalogue: Catalogue, member: Member, purchase: Purchase, nextId: () => string) {
  const items = purchase.lines.map((line) => draftItem(catalogue, line))
  if (!items.length) refuse('请选择商品')
  let mainId: string | undefined

  const orders = [...new Set(items.map((item) => item.shopId))].map((shopId): Order => {
    const fields = { ...purchase.fields, ...purchase.byShop?.[shopId] }
    const {
      id = nextId(),
      createTime = timeText(),
      freightPrice = 0,
      additionalFee = 0,
      freightPoints = 0,
    } = fields
    const orderMainId = (mainId ??= `M${id}`)
    const own = items
      .filter((item) => item.shopId === shopId)
      .map((item, index): OrderItem => ({
        id: id + String(index + 1).padStart(2, '0'),
        orderId: id,
        orderMainId,
        ...item,
      }))
    const paymentCouponPrice = sum(own, (item) => item.paymentCouponPrice)
    return {
      orderNo: storeTime(createTime).format('YYYYMMDD') + id.padStart(8, '0'),
      isPay: '0',
      appraisesStatus: '0',
      orderType: '0',
      deliveryWay: '1',
      appType: 'APP',
      payDeadline: timeText(storeTime(createTime).add(MINUTES_TO_PAY, 'minute')),
      givePoints: 0,
      ...fields,
      id,
      orderMainId,
      userId: member.id,
      shopId,
      createTime,
      listOrderItem: own,
      salesPrice: sum(own, (item) => item.salesPrice * item.quantity),
      paymentPromotionsPrice: sum(own, (item) => item.paymentPromotionsPrice),
      paymentCouponPrice,
      paymentPointsPrice: sum(own, (item) => item.paymentPointsPrice),
      freightPrice,
      additionalFee,
      freightPoints,
      paymentPoints: sum(own, (item) => item.paymentPoints) + freightPoints,
      paymentPursePrice: 0,
      giftPrice: 0,
      paymentPrice: yuan(sum(own, (item) => item.paymentPrice) + freightPrice + additionalFee),
      couponUserIds: paymentCouponPrice > 0 ? (purchase.couponUserIds ?? []) : [],
    }
  })

  for (const balance of ['paymentPursePrice', 'giftPrice'] as const) {
    const amount = purchase[balance] ?? 0
    const due = orders.map((order) => order.paymentPrice)
    if (!(amount >= 0 && amount <= sum(due, Number))) refuse('抵扣金额有误')
    spread(amount, due).forEach((share, index) => {
      orders[index][balance] = share
      orders[index].paymentPrice = yuan(due[index] - share)
    })
  }
  return orders
}
