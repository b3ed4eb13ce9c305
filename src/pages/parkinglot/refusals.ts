import type { ApiResult } from '@/api/records/result'
import type QSpopup from './components/QSpopup.vue'

/* The responses to a fee query when there is no fee to show. */
const UNPAID = 90001
const NOTHING_DUE = 90002

const RECORDS = '/pages/parkinglot/fast-fee/fast-fee'
const HOME = '/pages/parkinglot/parking-home/index'

type Popup = InstanceType<typeof QSpopup> | null

/** To a page that asks for the first time: the user can go on where he is. */
export function explainRefusal(popup: Popup, plate: string, { code, msg }: ApiResult) {
  if (Number(code) === NOTHING_DUE) popup?.shows(plate, '不需要缴费')
  else if (Number(code) === UNPAID) popup?.shows(plate, msg, RECORDS, 'to')
  else popup?.shows(plate, msg)
}

/** To a page that has nothing else to show: it gives way to the page that can help. */
export const leadAway = (popup: Popup, plate: string, { code, msg }: ApiResult) =>
  popup?.shows(plate, msg, Number(code) === UNPAID ? RECORDS : HOME, 'reTo')
