import type { SeckillHall, SeckillInfo } from '@/api/campaigns'
import type { Id } from '@/api/records/result'
import { dateFormat } from '@/utils/date'
import { numberOf } from '@/utils/values'

/* When a flash sale runs, and how much of it is left. */

export type Phase = 'announced' | 'running' | 'ended'

type Hours = Pick<SeckillHall, 'beginSecond' | 'remainSecond'>

/** The phase of a hall, so many seconds after its record arrived. */
export function phaseOf({ beginSecond, remainSecond }: Hours, age = 0): Phase {
  if (numberOf(beginSecond) - age > 0) return 'announced'
  return numberOf(remainSecond) - age < 0 ? 'ended' : 'running'
}

/** The same hall, so many seconds later. */
export const hallAfter = (hall: SeckillHall, seconds: number): SeckillHall => ({
  ...hall,
  beginSecond: numberOf(hall.beginSecond) - seconds,
  remainSecond: numberOf(hall.remainSecond) - seconds,
})

/** Seconds until the first of the halls begins or ends; undefined when none will. */
export function nextChange(halls: Hours[], age: number) {
  const moments = halls.flatMap(({ beginSecond, remainSecond }) => [
    numberOf(beginSecond) - age,
    numberOf(remainSecond) - age + 1,
  ])
  const coming = moments.filter((seconds) => seconds > 0)
  return coming.length ? Math.min(...coming) : undefined
}

/** An item without units counts as sold out. */
export const isSoldOut = ({ seckillNum, limitNum }: SeckillInfo) => numberOf(seckillNum) >= numberOf(limitNum)

/** The share of the units that is sold, in whole percent. */
export function soldShare(item: SeckillInfo) {
  if (isSoldOut(item)) return 100
  return Math.round((numberOf(item.seckillNum) / numberOf(item.limitNum)) * 100)
}

interface Wish {
  /** The hall that the page's link names. */
  hallId?: Id
  /** "2026-01-31". */
  today: string
  hour: number
}

/** The hall to open first. A link may be older than today's halls. */
export function openingHall(halls: SeckillHall[], { hallId, today, hour }: Wish) {
  const named = hallId && halls.find(({ id }) => String(id) === String(hallId))
  if (named) return named
  const todays = halls.filter(({ hallDate }) => dateFormat(hallDate, 'yyyy-MM-dd') === today)
  return (
    todays.find(({ hallTime }) => Number(hallTime) === hour) ??
    todays.find(({ hallTime }) => Number(hallTime) > hour) ??
    halls.at(0)
  )
}
