import { expect, test } from 'vitest'
import type { OfflineCoupon } from '@/api/records/store-coupon'
import { categoryTabs } from './categories'
import { buttonLabel, grabEnd, isPaid, isPriced, showsWorth, thresholdOf, timeLeftText } from './events'
import { faceText, hasValue, offerFace, offerOrGiftFace, storeCouponFace } from './face'
import { mallCouponFace } from './mall-coupon'

test.each<[Partial<OfflineCoupon>, string | undefined]>([
  [{ useType: '04', amount: 0.57 }, '5.7折'],
  [{ useType: '04', amount: '0.0', facevalue: 0.9 }, '9折'],
  [{ useType: '09', amount: 10, facevalue: 2, facemode: '3' }, '2小时'],
  [{ useType: '09', facevalue: '2', facemode: '2' }, '2元'],
  [{ useType: '12', amount: 50 }, '50积分'],
  [{ useType: '03', amount: 68, showValue: 'N', typeDesc: '香氛小样' }, '香氛小样'],
  [{ useType: '05', amount: '0.00', facevalue: '30.50' }, '30.5元'],
  [{ useType: '05', amount: 0, facevalue: '0.0' }, undefined],
])('the store coupon %o is worth %s', (fields, text) => {
  const face = storeCouponFace({ couponNo: '1', ...fields })
  expect(face && faceText(face)).toBe(text)
})

test('an activity states its value, threshold and button', () => {
  expect(faceText(offerFace({ useType: '04', faceValue: '0.57' }))).toBe('5.7折')
  expect(faceText(offerFace({}))).toBe('￥0')
  // Two hours of parking, and a discount.
  const sold = [{ faceValue: 2 }, { faceValue: 0.85, useType: '04' }, { faceValue: 50 }]
  expect(sold.map((fields) => showsWorth({ ...fields, cash: 39 }))).toEqual([false, true, true])
  expect(showsWorth({ points: 800 })).toBe(false)
  expect([-1, '0.00', undefined, 100].map((condAmount) => thresholdOf({ condAmount }))).toEqual([
    '',
    '无门槛',
    '无门槛',
    '满100可用',
  ])
  expect(['Y', 'O', 'N', '03', '05'].map((status) => buttonLabel({ eventTypeCode: '2', status }))).toEqual([
    '立即抢券',
    '立即抢券',
    '即将开抢',
    '已达上限',
    '明天再来',
  ])
})

test('what has no value in yuan names none, and a gift without a rate is no 0折', () => {
  const gift = { useType: '03', showValue: 'N', typeDesc: '香氛小样' }
  const events = [{}, { faceValue: '0.00' }, { faceValue: 10 }, gift]
  expect(events.map((event) => hasValue(offerOrGiftFace(event)))).toEqual([false, false, true, true])
  const gifts = [{}, { discount: 9 }].map((fields) => ({ type: '2', giveType: '2', ...fields }))
  expect(gifts.map((coupon) => faceText(mallCouponFace(coupon)))).toEqual(['满赠', '9折'])
})

test('what a newer store sells in a way of its own is not taken for free', () => {
  const events = [{ points: 200 }, { cash: '9.90' }, { cash: 0, points: 0 }]
  const seen = events.map((event) => ({ eventTypeCode: '6', ...event }))
  expect(seen.map((event) => [isPaid(event), isPriced(event)])).toEqual([
    [true, false],
    [true, false],
    [false, true],
  ])
})

test("a grab counts down to today's end, within the activity's own dates", () => {
  const now = Date.parse('2026-01-10T09:00:00+08:00')
  const grab = {
    eventEffDatetime: '2026-01-01 00:00:00',
    eventExpDatetime: '2026-01-31 23:59:59',
    eventExpTime: '10:02:05',
  }
  expect(timeLeftText(Number(grabEnd(grab, now)) - now)).toBe('剩余 01:02:05')
  expect(timeLeftText(Number(grabEnd({ ...grab, eventExpTime: '08:00:00' }, now)) - now)).toBe('活动已过期')
  expect(grabEnd({ ...grab, eventEffDatetime: '2026-01-11 00:00:00' }, now)).toBe('活动未开始')
  expect(grabEnd({ ...grab, eventExpDatetime: '2026-01-09 00:00:00' }, now)).toBe('活动已过期')
})

test("only the centre's group makes tabs", () => {
  const row = (groupCode: string) => ({ groupCode, categoryCode: '02', categoryName: '美妆' })
  expect(categoryTabs([row('203'), row('201')]).map(({ value }) => value)).toEqual(['', '02'])
  expect(categoryTabs([row('203')])).toEqual([])
})
