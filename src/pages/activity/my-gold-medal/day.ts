import { NOTHING } from '@/components/blocks/guessing/guess'
import { readDate, type Moment } from '@/utils/date'

const WEEKDAYS = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

/** "2021.8.5 星期四" */
export function dayWithWeekday(date: Moment) {
  const day = readDate(date)
  return day ? `${day.format('YYYY.M.D')} ${WEEKDAYS[day.day()]}` : NOTHING
}
