import { attempt } from '@/api/errors'
import { feedetail } from '@/api/parking'
import type { ApiResult, Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { CONFIRMING } from '@/app/steps/unconfirmed'
import { sentPayments, stepState } from '@/store/steps'
import { partsOf, targets } from '@/store/targets'
import { NO_PLATE } from '@/utils/plates'
import type QSpopup from './components/QSpopup.vue'

/* Explains the responses to a fee query that contain no fee. */
const UNPAID = 90001
const NOTHING_DUE = 90002

const RECORDS = '/pages/parkinglot/fast-fee/fast-fee'
const HOME = '/pages/parkinglot/parking-home/index'

/** Whether an order is for this car. If it can't be loaded, it counts as such, so that nobody pays twice. */
async function isOf(plate: string, orderId: Id) {
  const order = await attempt(unwrap(feedetail({ channel: 'QINGHE', orderId }, IN_BACKGROUND)))
  return !order || (order.plateNo || NO_PLATE) === (plate || NO_PLATE)
}

/**
 * Whether a payment for the car is still unconfirmed, and its order not offered again yet. The store then still calls the
 * order unpaid.
 */
async function isBeingPaid(plate: string) {
  const paid = sentPayments()
    .filter((target) => stepState(target) !== 'free')
    .map(partsOf)
    .filter(({ kind }) => kind === targets.parkingOrder.all)
  return (await Promise.all(paid.map(({ id }) => isOf(plate, id)))).includes(true)
}

async function reasonOf(plate: string, { code, msg }: ApiResult) {
  // A response with code 0 but without a fee is no refusal, and its message is useless.
  if (Number(code) === 0) return '没有查询到停车费'
  return Number(code) === UNPAID && (await isBeingPaid(plate)) ? `${CONFIRMING}，请稍候` : msg
}

type Popup = InstanceType<typeof QSpopup> | null

/** For a page on which the user can continue after the message. */
export async function explainRefusal(popup: Popup, plate: string, response: ApiResult) {
  const code = Number(response.code)
  if (code === NOTHING_DUE) popup?.shows(plate, '不需要缴费')
  else if (code === UNPAID) popup?.shows(plate, await reasonOf(plate, response), RECORDS, 'to')
  else popup?.shows(plate, await reasonOf(plate, response))
}

/** For a page that has nothing else to show: a more useful page replaces it. */
export async function leadAway(popup: Popup, plate: string, response: ApiResult) {
  const url = Number(response.code) === UNPAID ? RECORDS : HOME
  popup?.shows(plate, await reasonOf(plate, response), url, 'reTo')
}
