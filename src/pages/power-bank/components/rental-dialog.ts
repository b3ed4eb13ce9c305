import { computed, watch, type Ref } from 'vue'
import { orderDetails, type PowerbankOrder } from '@/api/power-bank'
import { unwrap } from '@/api/request'
import { useLoader, type Loader } from '@/composables/loader'
import { targets } from '@/store/targets'

/** The rental that a dialog is about. The dialog is open while it has an order number. */
export function useRental(orderId: Ref<string | undefined>) {
  // The record stays while the dialog fades out.
  const order: Loader<PowerbankOrder> = useLoader(
    async () => (orderId.value ? unwrap(orderDetails(orderId.value)) : order.data),
    { loadOn: 'demand', about: () => targets.rental(orderId.value ?? '') },
  )
  watch(orderId, (opened) => opened && order.restart())
  const show = computed({ get: () => Boolean(orderId.value), set: () => (orderId.value = undefined) })
  return { order, show }
}
