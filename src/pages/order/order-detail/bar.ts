import { Status, type OrderInfo } from '@/api/records/order'
import type { ActionKey } from '../buttons'
import { awaitsPayment, hasParcel, is, isByTransfer } from '../orders'

interface BarButton {
  key: ActionKey
  label: string
  isMain?: boolean
  shows: (order: OrderInfo) => boolean
}

const BUTTONS: BarButton[] = [
  {
    key: 'deleteOrder',
    label: '删除订单',
    shows: ({ status, isPay }) => is(status, Status.Closed) && is(isPay, '0'),
  },
  { key: 'cancelOrder', label: '取消订单', shows: (order) => awaitsPayment(order) && !isByTransfer(order) },
  { key: 'viewLogistics', label: '查看物流', shows: hasParcel },
  { key: 'needPay', label: '立即付款', isMain: true, shows: awaitsPayment },
  { key: 'takeGoods', label: '确认收货', isMain: true, shows: ({ status }) => is(status, Status.Shipped) },
  {
    key: 'toEvaluate',
    label: '评价',
    isMain: true,
    shows: ({ status, appraisesStatus }) => is(status, Status.Received) && is(appraisesStatus, '0'),
  },
]

/** Unlike a card's buttons, these follow from the order's state and not from `actionButtonList`. */
export const barButtons = (order: OrderInfo) => BUTTONS.filter(({ shows }) => shows(order))
