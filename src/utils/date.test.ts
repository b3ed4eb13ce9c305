import { expect, test } from 'vitest'
import { dateFormat, dateText, readDate, sayTime, storeTime, timeUntil } from './date'

test.each([
  ['2026-03-05 09:08:07', '今天 09:08'],
  ['2026-03-04 23:59:59', '昨天 23:59'],
  ['2026-01-31 08:00:00', '1月31日 08:00'],
  ['2025-12-31 23:00:00', '12月31日 23:00'],
  ['2025-08-31 23:00:00', '2025年8月31日 23:00'],
  ['2026-12-31', '12月31日'],
  ['2026-03-05 10:00~12:00', '今天 10:00~12:00'],
  ['2026-03-07 10:00-12:00', '3月7日 10:00-12:00'],
  ['2026-03-07 10:00:00-12:00:00', '3月7日 10:00-12:00:00'],
  ['2026-03-07 上午', '3月7日 上午'],
  ['2026-03-05T09:08:07+08:00', '今天 09:08'],
  ['2026-03-05 01:08:07+0000', '今天 09:08'],
  ['2026-03-05T01:08Z', '今天 09:08'],
  ['长期有效', '长期有效'],
  ['2026-03-05 09:08:07.0', '今天 09:08'],
  [storeTime('2026-03-05 09:08:07').valueOf(), '今天 09:08'],
  ['0000-00-00 00:00:00', ''],
  [75, ''],
  [null, ''],
])('%j is said as %j', (text, said) => {
  expect(sayTime(text, storeTime('2026-03-05 10:00:00'))).toBe(said)
})

const MORNING = Date.UTC(2026, 11, 6, 0, 5)

test.each([
  '2026-12-06 08:05:00',
  '2026-12-06 08:05:00.0',
  '2026/12/6 8:05',
  '2026-12-06T08:05:00',
  new Date(MORNING).toISOString(),
  new Date(MORNING).toISOString().replace('Z', '+0000'),
  '2026-12-06 08:05:00 +0800',
  '2026-12-06T08:05+08:00',
  '20261206080500',
  MORNING,
  MORNING / 1000,
  String(MORNING),
  new Date(MORNING),
])('a date is read however a service writes it: %j', (moment) => {
  expect(readDate(moment)?.valueOf()).toBe(MORNING)
})

test.each([
  null,
  undefined,
  '',
  0,
  75,
  'soon',
  '长期有效',
  '0000-00-00 00:00:00',
  '2026-13-01',
  '2026-12-30 10:00-12:00',
  NaN,
])('%j is no date', (moment) => {
  expect(readDate(moment)).toBeUndefined()
  expect(dateFormat(moment)).toBe('')
  expect(
    storeTime(moment ?? '')
      .startOf('month')
      .format('YYYY'),
  ).toBe('')
})

test('a birthday may be a count from before 1970', () => {
  for (const date of ['1958-03-05', '1971-03-05', '1985-03-05'])
    expect(dateFormat(new Date(`${date}T00:00`).getTime(), 'yyyy-MM-dd')).toBe(date)
})

test.each([
  ['2026-12-06', '2026-12-06'],
  ['2026-12-06 08:05', '2026-12-06 08:05'],
  ['2026-12-06 08:05:00.0', '2026-12-06 08:05:00'],
  [MORNING, '2026-12-06 08:05:00'],
  ['2026-12-30 10:00-12:00', '2026-12-30 10:00-12:00'],
  ['长期有效', '长期有效'],
  ['2026.12.06', '2026.12.06'],
  [null, ''],
  [75, ''],
])('%j is written %j', (moment, text) => {
  expect(dateText(moment)).toBe(text)
})

test('a missing or unreadable end leaves no time', () => {
  expect([null, '', 'soon'].map(timeUntil)).toEqual([0, 0, 0])
  expect(timeUntil('2020-01-01 00:00:00')).toBeLessThan(0)
})

test('the server writes times with slashes too', () => {
  expect(dateFormat('2026/01/05 08:03:00', 'yyyy-MM-dd')).toBe('2026-01-05')
  expect(dateFormat('2026/01/05 18:03:07')).toBe('2026-01-05 18:03:07')
})
