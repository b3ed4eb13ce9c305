import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { attempt } from '@/api/errors'
import { orderGet } from '@/api/orders'
import type { Code, OrderInfo } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { hasAmount, sumOf, toCents } from '@/utils/money'
import { awaitsPayment, isByTransfer, itemsOf } from './orders'

/** The orders of one payment, and what decides the ways that are offered for it. */
export interface Checkout {
  orders: OrderInfo[]
  payType?: Code
  orderType?: Code
  bargainId?: Id
  businessType?: Code
}

export function checkoutOf(order?: OrderInfo): Checkout | undefined {
  if (!order || !awaitsPayment(order)) return undefined
  const { paymentType, orderType, bargainId } = order
  return { orders: [order], payType: paymentType, orderType, bargainId, businessType: orderType }
}

/** The order that was ticked last decides the ways to pay. */
export function mergedCheckout(orders: OrderInfo[], businessType: Code): Checkout | undefined {
  const last = orders.at(-1)
  const checkout = checkoutOf(last)
  return checkout && { ...checkout, orders, payType: isByTransfer(last!) ? '4' : '1', businessType }
}

/** Undefined if the price of one order is missing: the server knows it, and it must not count as 0. */
export const paymentOf = (orders: OrderInfo[]) => ({
  orderIds: orders.map(({ id }) => id),
  listOrderInfo: orders.flatMap(itemsOf),
  paymentPrice: orders.every((order) => hasAmount(order.paymentPrice))
    ? toCents(sumOf(...orders.map((order) => order.paymentPrice)))
    : undefined,
})

/**
 * The state of a `PaySheet` for one order at a time. The order is always taken from the current list, so that the sheet
 * notices when it closes. If a reloaded list no longer contains it, it is loaded alone.
 */
export function useSinglePayment(orders: () => OrderInfo[]) {
  const known = shallowRef<OrderInfo>()
  const show = ref(false)
  const checkout = computed(() => checkoutOf(known.value))

  watch(orders, async (listed) => {
    const paid = known.value
    if (!paid || !show.value) return
    const isPaid = ({ id }: OrderInfo) => String(id) === String(paid.id)
    const found = listed.find(isPaid) ?? (await attempt(unwrap(orderGet(paid.id))))
    if (found && known.value && isPaid(known.value)) known.value = found
  })

  function open(order: OrderInfo) {
    known.value = order
    show.value = true
  }

  return reactive({ show, checkout, open })
}
