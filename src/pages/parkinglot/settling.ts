import { refusal, unlessRefused } from '@/api/errors'
import { feedetail, type ParkingOrder } from '@/api/parking'
import type { Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { whileShowing } from '@/app/dialogs'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import type { PageUrl } from '@/platform/pages'
import { targets } from '@/store/targets'
import { detailPage, sendSettlement, type Settlement } from './settlement'

const HOUR = 60 * 60 * 1000

/** The order was paid, or left to ETC. */
const SETTLED: ParkingOrder['orderStatus'][] = ['Y', 'E']

interface Outcome {
  url: PageUrl
  /** The message if the user has left the page. */
  words: string
  toast?: string
}

const settled = ({ isETC }: Settlement, url: PageUrl): Outcome =>
  isETC
    ? { url, words: '停车费将于出库时通过ETC扣除' }
    : { url, words: '停车费已结清，请尽快离场', toast: '确认成功' }

/**
 * Settles a stay without a payment by phone: if nothing is due, or if ETC pays at the exit. If that fails, `otherwise`
 * is the page that opens; without it, this page loads the fee again.
 */
export function useSettling(plate: string, otherwise?: () => PageUrl) {
  const { replaceWith } = useNavigation()
  /** The order that the car park has accepted, but ETC has not. Its detail tells what is left to pay. */
  let leftOver: Id | undefined

  return useStep({
    on: targets.parkingStay(plate),
    async send(settlement: Settlement, result: PageUrl) {
      leftOver = undefined
      const order = await unwrap(whileShowing('提交订单中', sendSettlement(settlement)))
      if (settlement.isETC && !order) {
        leftOver = settlement.orderId
        throw refusal('ETC has not taken the order')
      }
      return settled(settlement, result)
    },
    note: (settlement, result) => ({ settlement, result }),
    /** The order is made for this stay, and open when it is offered. */
    async find({ note: { settlement, result }, at }) {
      // The car has left by then. If it is back, this is another stay.
      if (Date.now() - at > HOUR) return undefined
      const { orderId } = settlement
      const order = await unlessRefused(unwrap(feedetail({ channel: 'QINGHE', orderId }, IN_BACKGROUND)))
      if (!SETTLED.includes(order?.orderStatus)) return undefined
      // What was to be left to ETC may have been paid on another phone.
      return settled({ ...settlement, isETC: order!.orderStatus === 'E' ? 1 : 0 }, result)
    },
    failed() {
      const url = leftOver === undefined ? otherwise?.() : detailPage(leftOver)
      if (url) replaceWith(url)
    },
    done({ url, toast }) {
      if (toast) void showToast(toast)
      replaceWith(url)
    },
    said: ({ words }) => words,
  })
}
