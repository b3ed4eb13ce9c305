import { NOTHING } from '@/components/blocks/guessing/guess'
import { dayjs } from '@/utils/date'

const WEEKDAYS = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

/** "2021.8.5 星期四". The text is a local day, whatever the phone's time zone. */
export function dayWithWeekday(text: string | undefined) {
  const day = dayjs(text?.slice(0, 10).replaceAll('/', '-'))
  return text && day.isValid() ? `${day.format('YYYY.M.D')} ${WEEKDAYS[day.day()]}` : NOTHING
}
