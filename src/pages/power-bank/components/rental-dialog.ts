import { computed, type Ref } from 'vue'
import { orderDetails } from '@/api/power-bank'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { targets } from '@/store/targets'

/** The rental that a dialog is about. The dialog is open while it has an order number. */
export function useRental(orderId: Ref<string | undefined>) {
  const order = useLoader(async () => (orderId.value ? unwrap(orderDetails(orderId.value)) : undefined), {
    loadOn: 'demand',
    restartOn: orderId,
    about: () => targets.rental(orderId.value ?? ''),
  })
  const show = computed({ get: () => Boolean(orderId.value), set: () => (orderId.value = undefined) })
  return { order, show }
}
