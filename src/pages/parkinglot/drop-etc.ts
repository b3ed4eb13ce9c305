import { ref, watch } from 'vue'
import { unlessDone } from '@/api/errors'
import { feedetail, restorder as sendCancellation, type ParkingOrder } from '@/api/parking'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { whileShowing } from '@/app/dialogs'
import { refuseIfPaid } from '@/app/payments/unpaid'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { pageUrl } from '@/platform/pages'
import { sentStep } from '@/store/steps'
import { targets } from '@/store/targets'
import { getUserInfo } from '@/store/user'

const CHANNEL = 'QINGHE'

export async function cancelOrder({ orderId }: ParkingOrder) {
  const read = () => unwrap(feedetail({ channel: CHANNEL, orderId }))
  await refuseIfPaid(read(), ({ orderStatus }) => orderStatus === 'Y')
  const cancelling = unwrap(
    sendCancellation({
      channel: CHANNEL,
      orderId,
      cancelSource: 'MANUAL',
      cancelBy: getUserInfo()?.id ?? '',
    }),
  )
  return unlessDone(cancelling, async () => {
    const order = await read()
    return Boolean(order && isCancelled(order))
  })
}

/** To be paid, paid, failed, left to ETC. Any other state means that the order is cancelled. */
const OTHER_STATES: ParkingOrder['orderStatus'][] = ['N', 'Y', 'F', 'E']
export const isCancelled = ({ orderStatus }: ParkingOrder) =>
  !!orderStatus && !OTHER_STATES.includes(orderStatus)

const TO_PAY = 'to pay'

interface Host {
  /** The order as it was last loaded. */
  read: (id: Id) => ParkingOrder | undefined
  /** The order that the page shows. If it was cancelled just before a reload, the fee page still opens afterwards. */
  id?: Id
  store?: string
  parkFeePic?: string
}

/**
 * Takes an order back from ETC, and opens the fee page to pay by phone. After a lost response, the order's record must
 * show first that it is cancelled. Otherwise the stay could be paid twice.
 */
export function useDropEtc({ read, id, store, parkFeePic }: Host) {
  const { replaceWith } = useNavigation()
  const dropped = ref(id && sentStep(targets.parkingOrder(id))?.note === TO_PAY ? id : undefined)

  function openFee(order: ParkingOrder) {
    dropped.value = undefined
    replaceWith(
      pageUrl('/pages/parkinglot/parkingrate/parkingrate', {
        reOrder: 1,
        store: store || order.store,
        carNumber: order.plateNo,
        parkFeePic,
      }),
    )
  }
  watch(
    () => dropped.value && read(dropped.value),
    (order) => order && isCancelled(order) && openFee(order),
  )

  const { submit } = useStep({
    on: ({ orderId }) => targets.parkingOrder(orderId),
    send: (order: ParkingOrder) => whileShowing('加载中', cancelOrder(order)).then(() => order),
    note: () => TO_PAY,
    done: openFee,
    said: 'ETC支付已取消，请用其他方式支付停车费',
    isUrgent: true,
  })

  return async (order: ParkingOrder) => {
    dropped.value = order.orderId
    await submit(order)
    // The order is still left to ETC, so there is nothing to wait for.
    if (read(order.orderId)?.orderStatus === 'E') dropped.value = undefined
  }
}
