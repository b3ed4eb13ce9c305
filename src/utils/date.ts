import dayjs from 'dayjs'

export { dayjs }

type DateValue = Date | string | number

/** Formats by patterns such as "yyyy-MM-dd". */
export const dateFormat = (date: DateValue, pattern = 'yyyy-MM-dd HH:mm:ss') =>
  dayjs(date).format(pattern.replaceAll('y', 'Y').replaceAll('d', 'D'))

export const handleTime = dateFormat

/** The server's "2026-01-31 08:00:00" in the one form that every phone's date parser takes. */
export const getDateTimeForIOS = (text: string) => text.replaceAll('-', '/')
