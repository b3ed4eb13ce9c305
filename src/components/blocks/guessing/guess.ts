import type { GoldGuessOption } from '@/api/activities'
import { dateFormat, type Moment } from '@/utils/date'
import { isOn } from '@/utils/values'

export const NOTHING = '— —'

/** "3-5", or an open range such as "5 以上". */
export const rangeText = ({ type, min, max }: GoldGuessOption, { gap = ' ' } = {}) =>
  isOn(type) ? `${max}${gap}以上` : `${min}-${max}`

export const dayText = (date: Moment) => dateFormat(date, 'MM月dd日') || NOTHING
