import { computed, reactive, shallowRef, watch } from 'vue'
import type { OrderInfo } from '@/api/records/order'
import { keepDraft } from '@/composables/drafts'
import type { PagedList } from '@/composables/paged-list'
import { awaitsPayment } from '../orders'

const isSame = (one: OrderInfo, other: OrderInfo) => String(one.id) === String(other.id)

/** The orders that are ticked for one payment, as the list showed them last. */
export function useSelection<Order extends OrderInfo>(list: PagedList<Order>, isUnpaidList: () => boolean) {
  const ticked = shallowRef<Order[]>([])

  const canTick = (order: OrderInfo) => isUnpaidList() && awaitsPayment(order)
  const isTicked = (order: OrderInfo) => ticked.value.some((other) => isSame(other, order))

  function toggle(order: Order) {
    ticked.value = isTicked(order)
      ? ticked.value.filter((other) => !isSame(other, order))
      : [...ticked.value, order]
  }

  // If an order is missing, it is only paid or closed for sure if the unpaid list was loaded to its end.
  watch([() => list.entries, () => list.state], () => {
    const isWhole = isUnpaidList() && list.state === 'ended'
    ticked.value = ticked.value
      .flatMap((order) => list.entries.find((entry) => isSame(entry, order)) ?? (isWhole ? [] : order))
      .filter(awaitsPayment)
  })

  const orders = computed(() => (isUnpaidList() ? ticked.value : []))
  keepDraft(
    'ticked orders',
    () => (orders.value.length ? orders.value : undefined),
    (draft) => (ticked.value = draft),
  )
  return reactive({ orders, canTick, isTicked, toggle })
}
