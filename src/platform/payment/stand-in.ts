import { createApp } from 'vue'
import type { PaymentFailure, PaymentSheetOrder } from '.'
import StandIn from './StandIn.vue'

/** Opens the sheet that takes the place of the providers' apps in a browser. */
export function pay(order: PaymentSheetOrder) {
  return new Promise<void>((resolve, reject) => {
    const close = () => {
      sheet.unmount()
      place.remove()
    }
    const sheet = createApp(StandIn, {
      order,
      onPaid: () => (close(), resolve()),
      onFailed: (reason: PaymentFailure) => (close(), reject(reason)),
    })
    const place = document.getElementById('overlays')!.appendChild(document.createElement('div'))
    sheet.mount(place)
  })
}
