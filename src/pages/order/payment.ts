import { computed, reactive, ref } from 'vue'
import type { Code, OrderInfo } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import { sumOf } from '@/utils/money'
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

export const paymentOf = (orders: OrderInfo[]) => ({
  listOrderInfo: orders.flatMap(itemsOf).map((item) => ({ ...item })),
  paymentPrice: sumOf(...orders.map((order) => order.paymentPrice)).toFixed(2),
})

/** The state of a `PaySheet` for one order at a time. The order is looked up anew, so the sheet sees it close. */
export function useSinglePayment(orders: () => OrderInfo[]) {
  const id = ref<string>()
  const show = ref(false)
  const checkout = computed(() => checkoutOf(orders().find((order) => String(order.id) === id.value)))

  function open(order: OrderInfo) {
    id.value = String(order.id)
    show.value = true
  }

  return reactive({ show, checkout, open })
}
