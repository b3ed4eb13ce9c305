import { listOf } from '@/utils/values'

/** The actions that the server can name in `actionButtonList`. */
export const LABELS = {
  refundOrder: '申请退款',
  remindShipping: '我要催单',
  contactCustomerService: '联系客服',
  viewLogistics: '查看物流',
  takeGoods: '确认收货',
  toEvaluate: '去评价',
  buyAgain: '再次购买',
  cancelOrder: '取消订单',
  needPay: '立即支付',
  deleteOrder: '删除订单',
  takeQrCode: '自提码',
  viewOrder: '查看订单',
  cancelRefund: '撤销申请',
  viewRefund: '查看详情',
  deleteRefund: '删除订单',
  isInvoice: '查看发票',
  sendCard: '立即赠送',
}

export type ActionKey = keyof typeof LABELS

const IN_ROW = 3

const isKnown = (key: string): key is ActionKey => Object.hasOwn(LABELS, key)

/** Splits the keys into the row and the "更多" menu. Unknown keys show nowhere, but keep their position. */
export function layOut(actionButtonList?: string[] | null) {
  const keys = listOf(actionButtonList)
  return {
    row: keys.slice(0, IN_ROW).filter(isKnown),
    menu: keys.length > IN_ROW ? keys.slice(IN_ROW).filter(isKnown) : undefined,
  }
}

export const offers = (record: { actionButtonList?: string[] | null }, key: ActionKey) =>
  listOf(record.actionButtonList).includes(key)
