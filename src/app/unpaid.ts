import { report, ReportedError } from '@/api/errors'
import { tell } from '@/platform/dialogs'

const PAID = '订单已支付'

/**
 * Goes before the cancellation of an unpaid order, within its step. A friend or another phone may have paid since the page
 * was read: then nothing is cancelled, the buyer is told, and the step lets the page read the order again.
 */
export async function refuseIfPaid<Order>(
  reading: Promise<Order | null | undefined>,
  isPaid: (order: Order) => boolean,
) {
  const order = await reading
  if (!order || !isPaid(order)) return
  const error = new ReportedError(PAID, { code: 0 })
  report(error, () => tell(PAID))
  throw error
}
