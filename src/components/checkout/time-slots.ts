import type { DeliverySlot } from '@/api/records/address'
import { storeTime } from '@/utils/date'
import { listOf } from '@/utils/values'

export interface Day {
  /** As the picker shows it, and as the order names it. */
  label: string
  value: string
  times: string[]
}

const WEEKDAYS = '日一二三四五六'
const NEAR_DAYS = ['今天', '明天']

export const pickUpDays = (table: Record<string, string[]> | null): Day[] =>
  Object.entries(table ?? {}).map(([day, times]) => ({ label: day, value: day, times: listOf(times) }))

/** Today, if it still has slots, and the next two days. */
export function deliveryDays(slots: { toDay: DeliverySlot[]; nextDay: DeliverySlot[] } | null): Day[] {
  if (!slots) return []
  const days = [slots.toDay, slots.nextDay, slots.nextDay].map((ofDay, offset) => {
    const date = storeTime().add(offset, 'day')
    const weekday = `(周${WEEKDAYS[date.day()]})`
    const value = date.format('YYYY年M月D日') + weekday
    const times = listOf(ofDay)
      .filter(({ startTime, endTime }) => startTime && endTime)
      .map(({ startTime, endTime }) => `${startTime}~${endTime}`)
    return { label: NEAR_DAYS[offset] ? NEAR_DAYS[offset] + weekday : value, value, times }
  })
  return days[0].times.length ? days : days.slice(1)
}

/** The indexes of the day and the time with this text, or of the first ones. */
export function findTime(days: Day[], text: string): number[] {
  const places = days.flatMap((day, index) =>
    day.times.flatMap((time, turn) => (`${day.value} ${time}` === text ? [[index, turn]] : [])),
  )
  return places[0] ?? [0, 0]
}
