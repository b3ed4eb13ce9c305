import { reactive, shallowReactive } from 'vue'
import { batchAdd } from '@/api/cart'
import { attempt } from '@/api/errors'
import { orderCancel, orderDel, orderReceive, orderRefundsDel, remindShipment, tkorder } from '@/api/orders'
import type { OrderInfo, RefundRow } from '@/api/records/order'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { chatOrCall } from '@/app/customer-service'
import { toPage } from '@/app/navigate'
import { useNavigation } from '@/composables/navigation'
import { switchTab } from '@/platform/pages'
import type { ActionKey } from './buttons'
import { confirmStep } from '@/app/dialogs'
import { applyForRefund, openAppraisal, openInvoice, openLogistics, openOrder, openRefund } from './links'
import { itemsOf } from './orders'

/** What a button acts on: an order, and in the after-sale list one of its refunds. */
export interface Subject {
  order: OrderInfo
  refund?: RefundRow
}

/** How a page follows the actions. A callback that returns a promise keeps the action busy until it settles. */
interface Host {
  onChanged(subject: Subject): unknown
  onDeleted(subject: Subject): unknown
  onPay(subject: Subject): unknown
}

export type OrderActions = ReturnType<typeof useOrderActions>

/**
 * Carries out what the buttons of orders and refunds offer. It belongs to the page and not to a card, because a long
 * list unmounts cards while their requests run. `ActionDialogs` renders its pop-ups.
 */
export function useOrderActions({ onChanged, onDeleted, onPay }: Host) {
  const { isOnTop } = useNavigation()
  const dialogs = shallowReactive({
    order: undefined as OrderInfo | undefined,
    reminder: false,
    pickUpCode: false,
  })
  const running = reactive(new Set<string>())

  const openDialog = (name: 'reminder' | 'pickUpCode', order: OrderInfo) =>
    Object.assign(dialogs, { order, [name]: true })

  const confirmed =
    (question: string, send: (subject: Subject) => Promise<ApiResult>, done: Host['onChanged']) =>
    async (subject: Subject) => {
      if (!(await confirmStep(question))) return
      await unwrap(send(subject))
      await done(subject)
    }

  const withdraw = ({ refund }: Subject) =>
    tkorder({ orderItemId: refund?.orderItem?.id, status: refund?.orderItem?.status, id: refund?.id })

  const actions: Record<ActionKey, (subject: Subject) => unknown> = {
    needPay: onPay,
    takeGoods: confirmed('是否确认收货吗？', ({ order }) => orderReceive(order.id), onChanged),
    cancelOrder: confirmed('确认取消该订单吗？', ({ order }) => orderCancel(order.id), onChanged),
    deleteOrder: confirmed('确认删除该订单吗？', ({ order }) => orderDel(order.id), onDeleted),
    cancelRefund: confirmed('确认撤销该订单吗？', withdraw, onChanged),
    deleteRefund: confirmed(
      '确认删除该订单吗？',
      ({ refund }) => orderRefundsDel(refund?.id ?? ''),
      onDeleted,
    ),

    refundOrder: ({ order }) => applyForRefund(itemsOf(order).map(({ id }) => id)),
    contactCustomerService: ({ order }) => chatOrCall(order.shopInfo?.wxCustomerUrl),
    takeQrCode: ({ order }) => openDialog('pickUpCode', order),
    viewLogistics: ({ order }) => openLogistics(order.orderLogistics),
    toEvaluate: ({ order }) => openAppraisal(order.id),
    viewOrder: ({ order }) => openOrder(order.id),
    viewRefund: ({ refund }) => openRefund(refund?.orderItem?.id),
    isInvoice: ({ order }) => openInvoice(order.orderInvoice?.id),
    sendCard: ({ order }) =>
      toPage('/pages/gift/diy/gift/index', { query: { cardSendType: 0, orderNo: order.orderNo } }),

    async remindShipping({ order }) {
      await unwrap(remindShipment({ id: order.orderLogistics?.id }))
      openDialog('reminder', order)
    },

    async buyAgain({ order }) {
      await unwrap(batchAdd(itemsOf(order)))
      if (isOnTop()) switchTab('/pages/shopping-cart/index')
    },
  }

  const nameOf = (key: ActionKey, { order, refund }: Subject) => `${key} ${(refund ?? order).id}`
  const isBusy = (key: ActionKey, subject: Subject) => running.has(nameOf(key, subject))

  /** A second tap on the same button does nothing until the first has ended. */
  async function run(key: ActionKey, subject: Subject) {
    if (isBusy(key, subject)) return
    running.add(nameOf(key, subject))
    try {
      await attempt(Promise.resolve(actions[key](subject)))
    } finally {
      running.delete(nameOf(key, subject))
    }
  }

  return { run, isBusy, dialogs }
}
