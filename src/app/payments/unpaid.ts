import { refusal } from '@/api/errors'
import { tell } from '@/platform/dialogs'

const PAID = '订单已支付'

/**
 * Called before an unpaid order is cancelled. A friend or another phone may have paid it since the page was loaded.
 * Then nothing is cancelled, the buyer is told, and the page loads the order again.
 */
export async function refuseIfPaid<Order>(
  reading: Promise<Order | null | undefined>,
  isPaid: (order: Order) => boolean,
) {
  const order = await reading
  if (!order || !isPaid(order)) return
  throw refusal(PAID, () => tell(PAID))
}
