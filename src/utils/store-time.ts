const HOUR = 3_600_000
const LENGTHS = { ms: 1, second: 1000, minute: 60_000, hour: HOUR, day: 24 * HOUR }
const MONTHS = { month: 1, year: 12 }

/** What a moment compares with: another one, a `Date`, or its milliseconds. */
type Instant = StoreTime | Date | number

/** The end of China's last summer time, at two in the night. The midnights of older birthdays may lie in one. */
const SUMMER_TIME_OVER = Date.UTC(1991, 8, 14, 17)

/** How far clocks in China are ahead of UTC. */
function offsetAt(time: number) {
  if (!(time < SUMMER_TIME_OVER)) return 8 * HOUR
  const date = new Date(time)
  const hour = date.toLocaleTimeString('en', {
    timeZone: 'Asia/Shanghai',
    hour: '2-digit',
    hourCycle: 'h23',
  })
  return ((Number(hour) - date.getUTCHours() + 24) % 24) * HOUR
}

/** A `Date` that shows in UTC what a clock in China shows at a moment. */
const shownAt = (time: number) => new Date(time + offsetAt(time))

const shownBy = ({ time, written }: StoreTime) => (written === undefined ? shownAt(time) : new Date(written))

/** The moment at which clocks in China show what this `Date`, or its milliseconds, shows in UTC. */
export function momentOf(shown: Date | number) {
  const time = Number(shown)
  return new StoreTime(time - offsetAt(time - 8 * HOUR), time)
}

/**
 * A moment by the clock and the calendar of the stores, which are all in China, wherever the phone is. China has one time
 * zone, so this needs no library, whose dates would count by the phone's.
 */
export class StoreTime {
  /** `written`: the day and hour that a text names. Summer times have skipped some, which no moment would show. */
  constructor(
    readonly time: number,
    readonly written?: number,
  ) {}

  valueOf() {
    return this.time
  }

  /** The hour of the day. */
  hour() {
    return shownBy(this).getUTCHours()
  }

  /** The day of the week, from 0 for Sunday. */
  day() {
    return shownBy(this).getUTCDay()
  }

  /** The day of the month. */
  date() {
    return shownBy(this).getUTCDate()
  }

  year() {
    return shownBy(this).getUTCFullYear()
  }

  /** Formats by a pattern such as "YYYY-MM-DD HH:mm:ss" or "M月D日"; text in brackets stays. An invalid date gives "". */
  format(pattern: string) {
    if (Number.isNaN(this.time)) return ''
    const [YYYY, MM, DD, HH, mm, ss] = shownBy(this).toISOString().split(/\D/)
    const fields: Record<string, string> = { YYYY, MM, DD, HH, mm, ss }
    return pattern.replace(
      /\[(.*?)\]|YYYY|([MDHms])\2?/g,
      (field, text?: string) => text ?? fields[field] ?? String(Number(fields[field + field])),
    )
  }

  add(amount: number, unit: keyof typeof LENGTHS | keyof typeof MONTHS) {
    if (unit !== 'month' && unit !== 'year')
      return new StoreTime(this.time + Math.trunc(amount * LENGTHS[unit]))
    const shown = shownBy(this)
    const date = shown.getUTCDate()
    shown.setUTCMonth(shown.getUTCMonth() + amount * MONTHS[unit])
    // A month after 31 January is the last day of February.
    if (shown.getUTCDate() !== date) shown.setUTCDate(0)
    return momentOf(shown)
  }

  subtract(amount: number, unit: Parameters<StoreTime['add']>[1]) {
    return this.add(-amount, unit)
  }

  startOf(unit: 'hour' | 'day' | 'week' | 'month'): StoreTime {
    if (unit === 'week') return this.startOf('day').subtract(this.day(), 'day')
    if (unit === 'month') return this.startOf('day').subtract(this.date() - 1, 'day')
    const shown = Number(shownBy(this))
    return momentOf(Math.floor(shown / LENGTHS[unit]) * LENGTHS[unit])
  }

  endOf(unit: 'day' | 'month') {
    return this.startOf(unit).add(1, unit).subtract(1, 'ms')
  }

  isSame(other: Instant, unit: Parameters<StoreTime['startOf']>[0]) {
    return this.startOf(unit).time === new StoreTime(Number(other)).startOf(unit).time
  }

  isBefore(other: Instant) {
    return this.time < Number(other)
  }

  isAfter(other: Instant) {
    return this.time > Number(other)
  }

  /** How long ago the other moment was, in whole units unless `exact`. */
  diff(other: Instant, unit: keyof typeof LENGTHS = 'ms', exact = false) {
    const length = (this.time - Number(other)) / LENGTHS[unit]
    return exact ? length : Math.trunc(length)
  }
}
