import type { PaymentFailure, PaymentSheetOrder } from '.'
import { showOverApp } from '../over-app'
import StandIn from './StandIn.vue'

/** Opens the sheet that takes the place of the providers' apps in a browser. */
export function pay(order: PaymentSheetOrder) {
  return new Promise<void>((resolve, reject) => {
    const close = showOverApp(StandIn, {
      order,
      onPaid: () => (close(), resolve()),
      onFailed: (reason: PaymentFailure) => (close(), reject(reason)),
    })
  })
}
