import { computed, reactive, shallowRef, watch } from 'vue'
import type { OrderInfo } from '@/api/records/order'
import type { PagedList } from '@/composables/paged-list'
import { awaitsPayment } from '../orders'

/** The orders that are ticked for one payment. Only ids are kept, so what is paid is always what the list shows. */
export function useSelection<Order extends OrderInfo>(list: PagedList<Order>, isUnpaidList: () => boolean) {
  const ids = shallowRef<string[]>([])
  const find = (id: string) => list.entries.find((order) => String(order.id) === id)

  const canTick = (order: OrderInfo) => isUnpaidList() && awaitsPayment(order)
  const isTicked = (order: OrderInfo) => ids.value.includes(String(order.id))

  function toggle(order: OrderInfo) {
    const id = String(order.id)
    ids.value = isTicked(order) ? ids.value.filter((other) => other !== id) : [...ids.value, id]
  }

  // Other tabs, and a list that is still loading, say nothing about an order that they do not hold.
  watch([() => list.entries, () => list.state], () => {
    const isComplete = isUnpaidList() && (list.state === 'more' || list.state === 'ended')
    ids.value = ids.value.filter((id) => {
      const order = find(id)
      return order ? awaitsPayment(order) : !isComplete
    })
  })

  const orders = computed(() => ids.value.flatMap((id) => find(id) ?? []).filter(canTick))
  return reactive({ orders, canTick, isTicked, toggle })
}
