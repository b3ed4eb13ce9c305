import type { DeliverySlot } from '@/api/records/address'
import { storeTime } from '@/utils/date'
import type { StoreTime } from '@/utils/store-time'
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

const weekdayOf = (date: StoreTime) => `(周${WEEKDAYS[date.day()]})`
const valueOf = (date: StoreTime) => date.format('YYYY年M月D日') + weekdayOf(date)

/** Today, if it still has slots, and the next two days. */
export function deliveryDays(slots: { toDay: DeliverySlot[]; nextDay: DeliverySlot[] } | null): Day[] {
  if (!slots) return []
  const today = storeTime()
  const days = [slots.toDay, slots.nextDay, slots.nextDay].map((ofDay, offset) => {
    const value = valueOf(today.add(offset, 'day'))
    const times = listOf(ofDay)
      .filter(({ startTime, endTime }) => startTime && endTime)
      .map(({ startTime, endTime }) => `${startTime}~${endTime}`)
    return { label: value, value, times }
  })
  return seenOn(today, days[0].times.length ? days : days.slice(1))
}

/** The days as they are called on this one, without those that are over. */
export function seenOn(today: StoreTime, days: Day[]): Day[] {
  const near = NEAR_DAYS.map((name, offset) => {
    const date = today.add(offset, 'day')
    return { label: name + weekdayOf(date), value: valueOf(date) }
  })
  const first = days.findIndex(({ value }) => value === near[0].value)
  return days
    .slice(Math.max(0, first))
    .map((day) => ({ ...day, label: near.find(({ value }) => value === day.value)?.label ?? day.value }))
}

/** The indexes of the day and the time with this text, or of the first time. */
export function findTime(days: Day[], text: string): number[] {
  const places = days.flatMap((day, index) =>
    day.times.flatMap((time, turn) => (`${day.value} ${time}` === text ? [[index, turn]] : [])),
  )
  const firstOpen = days.findIndex(({ times }) => times.length)
  return places[0] ?? [Math.max(0, firstOpen), 0]
}
