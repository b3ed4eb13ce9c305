import { attempt } from '@/api/errors'
import { feedetailQuietly, restorder as sendCancellation, type ParkingOrder } from '@/api/parking'
import { unwrap } from '@/api/request'
import { useNavigation } from '@/composables/navigation'
import { pageUrl } from '@/platform/pages'
import { getUserInfo } from '@/store/user'

/** Only an order that the server has cancelled may be paid in another way, or the stay would be paid twice. */
export const cancelOrder = ({ orderId }: ParkingOrder) =>
  unwrap(
    sendCancellation({
      channel: 'QINGHE',
      orderId,
      cancelSource: 'MANUAL',
      cancelBy: getUserInfo()?.id ?? '',
    }),
  )

/** To be paid, paid, failed, left to ETC: any other state is that of a cancelled order. */
const OTHER_STATES = ['N', 'Y', 'F', 'E']

/** Takes an order back from ETC and opens the fee page, to pay by phone. */
export function useDropEtc() {
  const { replaceWith } = useNavigation()

  return async (order: ParkingOrder, parkFeePic?: string) => {
    try {
      await cancelOrder(order)
    } catch (error) {
      // Without a response, or after an earlier attempt, the order may be cancelled all the same.
      const latest = await attempt(unwrap(feedetailQuietly(order.orderId, { errModalHide: true })))
      if (!latest?.orderStatus || OTHER_STATES.includes(latest.orderStatus)) throw error
    }
    replaceWith(
      pageUrl('/pages/parkinglot/parkingrate/parkingrate', {
        reOrder: 1,
        store: order.store,
        carNumber: order.plateNo,
        parkFeePic,
      }),
    )
  }
}
