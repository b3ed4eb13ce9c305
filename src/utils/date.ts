import { momentOf, StoreTime } from './store-time'

/** A moment in any form that a service sends or the app has. */
export type Moment = StoreTime | Date | string | number | null | undefined

/** "20261226" or "20261226080000", which WRITTEN wants with its separators. */
const COMPACT = /^(\d{4})(\d\d)(\d\d)(?:(\d\d)(\d\d)(\d\d))?$/
/** "2026-12-26", "2026/1/5", the time of day if there is one, and its time zone. */
const WRITTEN =
  /^([1-9]\d{3})([-/])(0?[1-9]|1[0-2])\2(\d\d?)(?:[T ]+(\d*):?(\d*):?(\d*)[.:]?\d*)? *(Z|[+-]\d\d:?\d\d)?$/i
const COUNTED = /^-?\d{9,13}$/
/** A count of seconds gets there in the year 2286, one of milliseconds got there in 1970. */
const FIRST_IN_MILLISECONDS = 1e10

function parse(text: string) {
  if (COUNTED.test(text)) {
    const count = Number(text)
    return new StoreTime(Math.abs(count) < FIRST_IN_MILLISECONDS ? count * 1000 : count)
  }
  const parts = WRITTEN.exec(text.replace(COMPACT, '$1-$2-$3 $4:$5:$6'))
  if (!parts) return undefined
  const [year, , month, date, hour, minute, second] = parts.slice(1).map(Number)
  const shown = Date.UTC(year, month - 1, date, hour || 0, minute || 0, second || 0)
  const zone = parts[8]?.toUpperCase().replace(/(\d\d):?(\d\d)/, '$1:$2')
  // A day of the calendar is the same in every time zone.
  if (!zone || !parts[5]) return momentOf(shown)
  // "10:00-12:00" is a time slot.
  if (!parts[7] && !/[TZ]/i.test(text)) return undefined
  // The one form that every phone's own parser takes.
  return new StoreTime(Date.parse(new Date(shown).toISOString().replace('Z', zone)))
}

/**
 * A moment in any form that a service sends: a text such as "2026-12-26 08:00:00.0" is Chinese time, as are all that the
 * app shows, and a number counts seconds or milliseconds. Undefined for anything else.
 */
export function readDate(moment: Moment) {
  if (moment instanceof StoreTime) return Number.isNaN(moment.time) ? undefined : moment
  const date = moment instanceof Object ? new StoreTime(Number(moment)) : parse(String(moment ?? '').trim())
  return Number.isNaN(date?.time) ? undefined : date
}

/** A moment as the stores' clocks and calendars have it; now by default. "Today" is the stores' day everywhere. */
export const storeTime = (moment: Moment = Date.now()) => readDate(moment) ?? new StoreTime(NaN)

/** Formats by patterns such as "yyyy-MM-dd". What is no date gives nothing. */
export const dateFormat = (date: Moment, pattern = 'yyyy-MM-dd HH:mm:ss') =>
  readDate(date)?.format(pattern.replaceAll('y', 'Y').replaceAll('d', 'D')) ?? ''

export const handleTime = dateFormat

/** Milliseconds until a moment by the phone's clock: 0 without one, negative once it has passed. */
export const timeUntil = (moment: Moment) => readDate(moment)?.diff(Date.now()) ?? 0

/** Months within which a day needs no year. */
const NEAR = 6

/** A moment, and what stands behind it, such as the end of a time slot: "10:00-12:00" has no time zone. */
const MOMENT =
  /^(\d{4}[-/]\d+[-/]\d+(?:T[\d:.]+(?:Z|[+-][\d:]+)?| +\d+:\d+(?::[\d.]+(?:Z|[+-]\d\d:?\d\d(?!:))?)?)?)(.*)$/
const DAY = /^\d+[-/]\d+[-/]\d+$/
const NUMBER = /^-?\d*$/

/**
 * A moment as people say it: "今天 21:33", "3月5日 21:33~22:00", "2025年3月5日 21:33". Words in place of a date stay.
 */
export function sayTime(moment: Moment, now = storeTime()) {
  const text = String(moment ?? '')
  const [, date, rest = ''] = MOMENT.exec(text) ?? []
  const time = readDate(date ?? moment)
  if (!time) return date || NUMBER.test(text) ? '' : text
  const isNear = time.isAfter(now.subtract(NEAR, 'month')) && time.isBefore(now.add(NEAR, 'month'))
  const day = ['今天', '昨天'].find((_name, ago) => now.subtract(ago, 'day').isSame(time, 'day'))
  const dayFormat = isNear || time.year() === now.year() ? 'M月D日' : 'YYYY年M月D日'
  return `${day ?? time.format(dayFormat)}${date && DAY.test(date) ? '' : time.format(' HH:mm')}${rest}`
}

const PLAIN = /^\d{4}[-/]\d+[-/]\d+( \d+:\d+(:\d+)?)?$/

/** A moment in figures, as the server writes most of them: "2026-12-26 08:00:00", "2026-12-26". Words stay. */
export function dateText(moment: Moment) {
  const text = String(moment ?? '').trim()
  if (PLAIN.test(text)) return text
  return dateFormat(moment) || (NUMBER.test(text) ? '' : text)
}

/** "2001-05-09" is 2001年05月09日. */
export const chineseDate = (date: Moment) => dateFormat(date, 'yyyy年MM月dd日')

/**
 * Kept for a library that reads dates by the phone's own parser: the server's "2026-01-31 08:00:00" in the one form that
 * every phone takes. The app itself uses `readDate`.
 */
export const getDateTimeForIOS = (text: string) => text.replaceAll('-', '/')
