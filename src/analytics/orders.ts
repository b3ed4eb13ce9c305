import { appConfig } from '@/config/settings'
import { getSourceModule } from '@/store/sharer'
import { DELIVERY_WAYS, PAYMENT_TYPES } from '@/utils/order-texts'
import { senTrack } from './track'

type Amount = number | string

interface OrderedItem {
  orderMainId: string
  spuId: string
  skuId: string
  spuName: string
  specInfo?: string
  quantity: Amount
  salesPrice: Amount
  paymentPrice: Amount
  paymentPromotionsPrice: Amount
  paymentCouponPrice: Amount
  /** JSON text of a record keyed by coupon id. */
  paymentCouponDetail?: string
  shopCode?: string
  shopId?: string
  floor?: string
  categoryId?: string
  brand?: string
  cabinetGroup?: string
  formatType?: string | number
  isPresale?: number | string
}

export interface CreatedOrder {
  id: string
  deliveryWay: number | string
  salesPrice: Amount
  paymentPrice: Amount
  paymentPromotionsPrice: Amount
  paymentCouponPrice: Amount
  listOrderItem: OrderedItem[]
}

const distinct = (values: string[]) => new Set(values).size
const couponIds = ({ paymentCouponDetail }: OrderedItem) =>
  paymentCouponDetail ? Object.keys(JSON.parse(paymentCouponDetail) as object) : []

/** Reports one order that was just created, and each item of it. */
export function handleSenOrder(
  order: CreatedOrder,
  paymentWay: number | string,
  activityId?: number | string,
) {
  if (!appConfig.isSen) return
  try {
    sendOrder(order, paymentWay, activityId)
  } catch {
    // An order that can't be described is not reported.
  }
}

function sendOrder(order: CreatedOrder, paymentWay: number | string, activityId?: number | string) {
  const items = order.listOrderItem
  const [first] = items
  const sourceModule = getSourceModule()
  const common = {
    order_id: order.id,
    online_order_source_module_list: sourceModule ? [sourceModule] : [],
    delivery_method: DELIVERY_WAYS[order.deliveryWay] ?? '',
    pay_method_list: [PAYMENT_TYPES[paymentWay] ?? ''],
  }

  senTrack('SubmitOrder', {
    ...common,
    parent_id: first.orderMainId,
    activity_id_list: activityId ? [activityId] : [],
    goods_id_number: distinct(items.map(({ spuId }) => spuId)),
    sku_id_number: distinct(items.map(({ skuId }) => skuId)),
    goods_amount: items.reduce((sum, { quantity }) => sum + Number(quantity), 0),
    ...amounts(order),
    coupon_id_number: distinct(items.flatMap(couponIds)),
    store_id: first.shopCode,
    vender_id: first.shopId,
  })

  for (const item of items) {
    senTrack('SubmitOrderDetail', {
      ...common,
      parent_id: item.orderMainId,
      goods_id: item.spuId,
      sku_id: item.skuId,
      sku_name: item.specInfo,
      goods_amount: Number(item.quantity),
      goods_name: item.spuName,
      ...amounts(item),
      coupon_id_list: couponIds(item),
      store_id: item.shopCode,
      vender_id: item.shopId,
      LCID: item.floor,
      PLID: item.categoryId,
      goods_brand_id: item.brand || '',
      shoppe_id: item.cabinetGroup || '',
      business_format: item.formatType,
      is_pre_sale: Number(item.isPresale) === 1,
      is_flash_sale: Number(activityId) > 0,
      activity_id: activityId || '',
    })
  }
}

const amounts = (priced: CreatedOrder | OrderedItem) => ({
  goods_crossed_price: Number(priced.salesPrice),
  paid_amount: Number(priced.paymentPrice),
  discount_amount: Number(priced.paymentPromotionsPrice),
  coupon_amount: Number(priced.paymentCouponPrice),
})
