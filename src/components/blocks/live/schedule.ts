import { readDate, storeTime, type Moment } from '@/utils/date'
import { listOf, parseJson } from '@/utils/values'

interface ScheduleEntry {
  date?: string
  urlLink?: string
  /** Pictures; the first stands beside the entry. */
  dateName?: string[]
}

export const LABELS = { past: '直播已结束', today: '直播中... 一键复制链接', coming: '未开始' }

function stateOf(date: Moment): keyof typeof LABELS {
  const day = readDate(date)
  if (day?.isSame(storeTime(), 'day')) return 'today'
  return day?.isBefore(Date.now()) ? 'past' : 'coming'
}

/** The days in the server's JSON text, each past, today or coming. */
export const readSchedule = (liveConfig: string | undefined) =>
  listOf(parseJson<ScheduleEntry[]>(liveConfig)).map((entry) => ({ ...entry, state: stateOf(entry.date) }))

export type LiveDay = ReturnType<typeof readSchedule>[number]
