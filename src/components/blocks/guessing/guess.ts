import type { GoldGuessOption } from '@/api/activities'
import { dateFormat, type Moment } from '@/utils/date'
import { hasAmount } from '@/utils/money'
import { isOn } from '@/utils/values'

export const NOTHING = '— —'

/** "3-5", or an open range such as "5 以上". */
export function rangeText({ type, min, max }: GoldGuessOption, { gap = ' ' } = {}) {
  if (isOn(type)) return hasAmount(max) ? `${max}${gap}以上` : NOTHING
  return [min, max].filter(hasAmount).join('-') || NOTHING
}

export const dayText = (date: Moment) => dateFormat(date, 'MM月dd日') || NOTHING
