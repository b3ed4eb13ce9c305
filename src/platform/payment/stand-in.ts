import { showOverApp } from '../over-app'
import type { ChatOrder, PaymentFailure, PaymentSheetOrder } from '.'
import StandIn from './StandIn.vue'

/** "score" asks for an authorisation in place of money. */
export type StandInOrder = PaymentSheetOrder | { provider: 'score'; orderInfo: ChatOrder }

/** Opens the sheet that takes the place of the providers' apps in a browser. */
export function pay(order: StandInOrder) {
  return new Promise<void>((resolve, reject) => {
    const close = showOverApp(StandIn, {
      order,
      onPaid: () => (close(), resolve()),
      onFailed: (reason: PaymentFailure) => (close(), reject(reason)),
    })
  })
}
