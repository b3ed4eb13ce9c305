import { afterEach, describe, expect, test, vi } from 'vitest'
import { deliveryDays } from '@/components/checkout/time-slots'
import { grabEnd, timeLeftText } from '@/components/coupons/events'
import { pickerDay } from '@/components/kit/forms/picker-day'
import { isPast } from '@/pages/memberactivity/application/sign-up'
import { messageTime } from '@/pages/message/messages'
import { chineseDate, dateFormat, dateText, sayTime, storeTime, timeUntil } from './date'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

const HOUR = 3_600_000
const TEXT = '2026-12-29 12:02:00'
const slots = [{ startTime: '10:00', endTime: '12:00' }]

describe.each([
  ['Asia/Shanghai', '29日 09:02'],
  ['America/New_York', '28日 20:02'],
  ['Australia/Sydney', '29日 12:02'],
  ['Pacific/Auckland', '29日 14:02'],
])('with the phone in %s', (zone, phoneTime) => {
  test('a day and an hour are those of the stores', () => {
    vi.stubEnv('TZ', zone)
    vi.useFakeTimers({ now: new Date('2026-12-29T09:02:00+08:00') })
    expect(new Date().toLocaleString('zh', { day: 'numeric', hour: '2-digit', minute: '2-digit' })).toBe(
      phoneTime,
    )

    expect(timeUntil(TEXT)).toBe(3 * HOUR)
    expect([TEXT, Date.now() + 3 * HOUR].map((moment) => dateText(moment))).toEqual([TEXT, TEXT])
    expect([TEXT, '2026-12-28 23:59:59'].map((moment) => sayTime(moment))).toEqual([
      '今天 12:02',
      '昨天 23:59',
    ])
    expect(messageTime('2026-12-29 00:00:01')).toBe('00:00')
    expect(deliveryDays({ toDay: slots, nextDay: slots }).map(({ value }) => value)).toEqual([
      '2026年12月29日(周二)',
      '2026年12月30日(周三)',
      '2026年12月31日(周四)',
    ])
    expect(
      timeLeftText(Number(grabEnd({ eventExpTime: '10:02:03' } as never, Date.now())) - Date.now()),
    ).toBe('剩余 01:00:03')
    expect(['2026-12-28', '2026-12-29'].map(isPast)).toEqual([true, false])

    const day = pickerDay(storeTime())
    expect([day.getFullYear(), day.getMonth(), day.getDate()]).toEqual([2026, 11, 29])
  })

  test('months have their own lengths, and clocks may change meanwhile', () => {
    vi.stubEnv('TZ', zone)
    const format = 'YYYY-MM-DD HH:mm'
    expect(storeTime('2026-01-31 02:30').add(1, 'month').format(format)).toBe('2026-02-28 02:30')
    expect(storeTime('2024-02-29 02:30').add(1, 'year').format(format)).toBe('2025-02-28 02:30')
    // New York's clocks change on 8 March, those of Sydney and Auckland on 5 April.
    for (const day of ['2026-03-08', '2026-04-05', '2026-09-27', '2026-10-04', '2026-11-01']) {
      const night = storeTime(`${day} 02:30`)
      expect(night.startOf('day').add(1, 'day').diff(night, 'minute')).toBe(21.5 * 60)
      expect(night.format(format)).toBe(`${day} 02:30`)
    }
    expect(storeTime('2026-03-08 02:30').startOf('week').format(format)).toBe('2026-03-08 00:00')
    expect(storeTime('2026-03-08 02:30').endOf('month').format(format)).toBe('2026-03-31 23:59')
  })

  test('a birthday may be counted from a midnight in a summer time that is long over', () => {
    vi.stubEnv('TZ', zone)
    const counts = [
      '1958-03-05T00:00+08:00',
      '1985-07-01T00:00+08:00',
      '1988-07-01T00:00+09:00',
      '1991-09-14T00:00+09:00',
      '1991-09-15T00:00+09:00',
    ]
    expect(counts.map((text) => dateFormat(Date.parse(text), 'yyyy-MM-dd HH:mm'))).toEqual([
      '1958-03-05 00:00',
      '1985-07-01 00:00',
      '1988-07-01 00:00',
      '1991-09-14 00:00',
      '1991-09-15 00:00',
    ])
    expect(chineseDate('1991-09-15T00:00:00+09:00')).toBe('1991年09月15日')
    expect(['1988-07-01', '1988-07-01 00:00:00', '1991-09-15'].map(chineseDate)).toEqual([
      '1988年07月01日',
      '1988年07月01日',
      '1991年09月15日',
    ])
  })

  test('a day is the same in every calendar, also where summer time has skipped its midnight', () => {
    vi.stubEnv('TZ', zone)
    const days = Array.from({ length: 366 * 60 }, (_, day) =>
      new Date(Date.UTC(1935, 0, 1 + day)).toISOString().slice(0, 10),
    )
    expect(days.filter((day) => dateFormat(day, 'yyyy-MM-dd') !== day)).toEqual([])
    expect(chineseDate('1949-05-01')).toBe('1949年05月01日')
    expect(storeTime('1949-05-01').add(1, 'year').format('YYYY-MM-DD')).toBe('1950-05-01')
  })
})
