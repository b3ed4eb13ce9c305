import { readDate, type Moment } from '@/utils/date'
import { numberOf } from '@/utils/values'

type Minutes = number | string | null | undefined

const HOUR = 60
const DAY = 24 * HOUR

/** "1天2小时3分钟", without the parts that are 0. */
export function formatMinutesToDHM(parked: Minutes, none = '0分钟') {
  const minutes = Math.floor(numberOf(parked))
  const parts: [number, string][] = [
    [Math.floor(minutes / DAY), '天'],
    [Math.floor((minutes % DAY) / HOUR), '小时'],
    [minutes % HOUR, '分钟'],
  ]
  const text = parts.map(([number, unit]) => (number > 0 ? number + unit : '')).join('')
  return text || none
}

/** Between two times as the server writes them. */
export function calculateParkingDuration(from: Moment, to: Moment) {
  const [entered, left] = [readDate(from), readDate(to)]
  return formatMinutesToDHM(entered && left ? Math.max(0, left.diff(entered, 'minute')) : 0)
}

/** Lists write "59 分钟" and "2小时5分". */
export function parkedFor(parked: Minutes) {
  const minutes = Math.floor(numberOf(parked))
  return minutes < HOUR ? `${minutes} 分钟` : `${Math.floor(minutes / HOUR)}小时${minutes % HOUR}分`
}
