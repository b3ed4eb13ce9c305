import { reactive, shallowReactive } from 'vue'
import { batchAdd } from '@/api/cart'
import { attempt, unlessRefused } from '@/api/errors'
import {
  orderCancel,
  orderDel,
  orderGet,
  orderReceive,
  orderRefundsDel,
  remindShipment,
  tkorder as withdrawApplication,
} from '@/api/orders'
import type { OrderInfo, RefundRow } from '@/api/records/order'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { chatOrCall } from '@/app/customer-service'
import { toPage } from '@/app/navigate'
import { refuseIfPaid } from '@/app/payments/unpaid'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { confirmStep, holdLoading } from '@/platform/dialogs'
import { appEvents } from '@/platform/hub'
import { switchTab } from '@/platform/pages'
import { mayHaveChanged, stepState } from '@/store/steps'
import { targets } from '@/store/targets'
import type { ActionKey } from './buttons'
import { applyForRefund, openAppraisal, openInvoice, openLogistics, openOrder, openRefund } from './links'
import { isPaid, itemsOf } from './orders'

/** What a button refers to: an order, or in the after-sale list one of its refunds. */
export interface Subject {
  order: OrderInfo
  refund?: RefundRow
}

/** What the page must handle itself. After every change, the records on screen are loaded again anyway. */
interface Host {
  onPay(subject: Subject): unknown
  /** The order or the refund that the page shows is gone. */
  onDeleted?(subject: Subject): unknown
}

export type OrderActions = ReturnType<typeof useOrderActions>

const CART = '/pages/shopping-cart/index'

/** While one of these or a payment is running, the other buttons are disabled. */
const CHANGES: ActionKey[] = [
  'needPay',
  'takeGoods',
  'cancelOrder',
  'deleteOrder',
  'cancelRefund',
  'deleteRefund',
  'refundOrder',
  'toEvaluate',
]

/** Some paid orders can be cancelled until they are sent. What the buyer sees as paid is no news then. */
async function cancel({ order }: Subject) {
  if (!isPaid(order)) await refuseIfPaid(unwrap(orderGet(order.id)), isPaid)
  return orderCancel(order.id)
}

/**
 * Carries out what the buttons of orders and refunds offer. It belongs to the page and not to a card, because a long
 * list unmounts cards while their requests run. `ActionDialogs` renders its pop-ups.
 */
export function useOrderActions({ onPay, onDeleted }: Host) {
  const { isOnTop } = useNavigation()
  const dialogs = shallowReactive({
    order: undefined as OrderInfo | undefined,
    reminder: false,
    pickUpCode: false,
  })
  const running = reactive(new Set<string>())

  const openDialog = (name: 'reminder' | 'pickUpCode', order: OrderInfo) =>
    Object.assign(dialogs, { order, [name]: true })

  function change(
    question: string,
    send: (subject: Subject) => Promise<ApiResult>,
    said: string,
    done?: Host['onDeleted'],
  ) {
    const { submit } = useStep({
      on: ({ order }: Subject) => targets.order(order.id),
      send: (subject) =>
        unwrap(send(subject))
          .finally(holdLoading())
          .then(() => subject),
      said,
      done,
    })
    return async (subject: Subject) => (await confirmStep(question)) && submit(subject)
  }

  const showInCart = () => appEvents.emit('boughtAgain')
  const buyAgain = useStep({
    on: ({ order }: Subject) => targets.cartAgain(order.id),
    send: ({ order }) => unwrap(batchAdd(itemsOf(order))).finally(holdLoading()),
    done: () => isOnTop() && switchTab(CART) && showInCart(),
    said: '商品已加入购物车',
    look: { content: '商品可能已加入购物车，请先到“购物车”查看', url: CART, opened: showInCart },
  })

  const withdraw = ({ refund }: Subject) =>
    withdrawApplication({
      orderItemId: refund?.orderItem?.id,
      status: refund?.orderItem?.status,
      id: refund?.id,
    })

  const actions: Record<ActionKey, (subject: Subject) => unknown> = {
    needPay: onPay,
    takeGoods: change('是否确认收货吗？', ({ order }) => orderReceive(order.id), '已确认收货'),
    cancelOrder: change('确认取消该订单吗？', cancel, '订单已取消'),
    deleteOrder: change('确认删除该订单吗？', ({ order }) => orderDel(order.id), '订单已删除', onDeleted),
    cancelRefund: change('确认撤销该订单吗？', withdraw, '申请已撤销'),
    deleteRefund: change(
      '确认删除该订单吗？',
      ({ refund }) => orderRefundsDel(refund?.id ?? ''),
      '订单已删除',
      onDeleted,
    ),

    /** The application leaves out what can't be refunded now. */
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
      const reminding = unwrap(remindShipment({ id: order.orderLogistics?.id })).then(() => true)
      if (await unlessRefused(reminding)) openDialog('reminder', order)
      // The order has been sent or refunded meanwhile.
      else await mayHaveChanged(targets.order(order.id))
    },

    buyAgain: buyAgain.submit,
  }

  const nameOf = (key: ActionKey, { order, refund }: Subject) => `${key} ${(refund ?? order).id}`
  const isBusy = (key: ActionKey, subject: Subject) =>
    running.has(nameOf(key, subject)) ||
    (CHANGES.includes(key) && stepState(targets.order(subject.order.id)) === 'pending')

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
