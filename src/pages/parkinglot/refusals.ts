import type { ApiResult } from '@/api/records/result'
import { sentPayments } from '@/store/steps'
import type QSpopup from './components/QSpopup.vue'

/* The responses to a fee query when there is no fee to show. */
const UNPAID = 90001
const NOTHING_DUE = 90002

const RECORDS = '/pages/parkinglot/fast-fee/fast-fee'
const HOME = '/pages/parkinglot/parking-home/index'

/** The store may not have heard of a payment yet, and then calls the order unpaid. */
const isBeingPaid = () => sentPayments().some((target) => target.startsWith('parking-order '))

function reasonOf({ code, msg }: ApiResult) {
  // A response without a fee is no refusal, and its message says nothing.
  if (Number(code) === 0) return '没有查询到停车费'
  return Number(code) === UNPAID && isBeingPaid() ? '支付结果确认中，请稍候' : msg
}

type Popup = InstanceType<typeof QSpopup> | null

/** To a page that asks for the first time: the user can go on where he is. */
export function explainRefusal(popup: Popup, plate: string, response: ApiResult) {
  const code = Number(response.code)
  if (code === NOTHING_DUE) popup?.shows(plate, '不需要缴费')
  else if (code === UNPAID) popup?.shows(plate, reasonOf(response), RECORDS, 'to')
  else popup?.shows(plate, reasonOf(response))
}

/** To a page that has nothing else to show: it gives way to the page that can help. */
export const leadAway = (popup: Popup, plate: string, response: ApiResult) =>
  popup?.shows(plate, reasonOf(response), Number(response.code) === UNPAID ? RECORDS : HOME, 'reTo')
