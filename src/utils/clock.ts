const HOUR = 3600

const twoDigits = (number: number) => String(Math.floor(number)).padStart(2, '0')

/**
 * Writes 3725 seconds as "01:02:05"; hours go on beyond 24. Without `hours`, minutes go on beyond 60: "62:05". This is
 * not in date.ts, so that the home tab's count-downs needn't load that.
 */
export function clockText(seconds: number, { hours = true } = {}) {
  const left = Math.max(0, seconds)
  const parts = hours ? [left / HOUR, (left % HOUR) / 60] : [left / 60]
  return [...parts, left % 60].map(twoDigits).join(':')
}
