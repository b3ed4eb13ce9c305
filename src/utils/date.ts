import dayjs from 'dayjs'

export { dayjs }

type DateValue = Date | string | number

/** Formats by patterns such as "yyyy-MM-dd". */
export const dateFormat = (date: DateValue, pattern = 'yyyy-MM-dd HH:mm:ss') =>
  dayjs(date).format(pattern.replaceAll('y', 'Y').replaceAll('d', 'D'))

export const handleTime = dateFormat

/** Months within which a day needs no year. */
const NEAR = 6

interface Saying {
  now?: dayjs.Dayjs
  /** Names the minute of a moment that lies long ago, too: for what is charged by time. */
  exact?: boolean
}

/** A moment, and what stands behind it, such as the end of a time slot. */
const MOMENT = /^(\d{4}[-/]\d+[-/]\d+(?:[T ]+\d+:[\d:.]+(?:Z|\+[\d:]+)?)?)(.*)$/

/**
 * A moment as people say it: "今天 21:33", "3月5日 21:33~22:00", "2025年3月5日". Text that begins with no date stays.
 */
export function sayTime(
  moment: string | number | null | undefined,
  { now = dayjs(), exact = false }: Saying = {},
) {
  const text = String(moment ?? '')
  const [, date, rest] = MOMENT.exec(text) ?? []
  if (!date) return text
  const time = dayjs(date)
  if (time.year() !== now.year() && Math.abs(now.diff(time, 'month')) >= NEAR)
    return time.format(exact ? 'YYYY年M月D日 HH:mm' : 'YYYY年M月D日')
  const day = ['今天', '昨天'].find((_name, ago) => now.subtract(ago, 'day').isSame(time, 'day'))
  return `${day ?? time.format('M月D日')}${date.includes(':') ? time.format(' HH:mm') : ''}${rest}`
}

/** "2001-05-09" is 2001年05月09日. */
export const chineseDate = (date: string) => date.replace(/^(\d+)-(\d+)-(\d+).*/, '$1年$2月$3日')

/** The server's "2026-01-31 08:00:00" in the one form that every phone's date parser takes. */
export const getDateTimeForIOS = (text: string) => text.replaceAll('-', '/')
