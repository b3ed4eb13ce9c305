/** The names of an order's `deliveryWay` and `paymentType`, on screen and in analytics events. */
export const DELIVERY_WAYS: Record<string, string> = {
  1: '普通快递',
  2: '上门自提',
  3: '同城配送',
  4: '自动发货',
}
export const PAYMENT_TYPES: Record<string, string> = { 1: '微信', 2: '支付宝', 4: '对公转账' }
