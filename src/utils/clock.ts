const HOUR = 3600

const twoDigits = (number: number) => String(Math.floor(number)).padStart(2, '0')

/**
 * 3725 seconds are "01:02:05", and hours count on beyond a day. Without `hours` the minutes do: "62:05". Apart from
 * date.ts, which the home tab's count-downs can do without.
 */
export function clockText(seconds: number, { hours = true } = {}) {
  const left = Math.max(0, seconds)
  const parts = hours ? [left / HOUR, (left % HOUR) / 60] : [left / 60]
  return [...parts, left % 60].map(twoDigits).join(':')
}
