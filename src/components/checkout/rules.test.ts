// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import type { Amount } from '@/api/records/result'
import { clearStorage, writeStorage } from '@/platform/storage'
import { readGiftAmount, walletAmount, walletRequest, type WalletChoice } from './deductions'
import { Mode, offeredModes } from './delivery'
import { deliveryProblem, orderTypeOf, pricedDelivery } from './inline-order'
import { buyerMessage } from './remarks'
import { deliveryDays } from './time-slots'

afterEach(() => {
  vi.useRealTimers()
  clearStorage()
})

test.each([
  ['012', 3],
  [['0', 1, 2], 3],
  [[-1], 0],
  ['-1', 1],
])('the modes of %o are %i', (allowed, count) => {
  expect(offeredModes(allowed)).toHaveLength(count)
})

test.each([
  ['0.05', '0.05'],
  ['007', '7'],
  ['.5', '0.5'],
  ['1.500', '1.50'],
  ['80', '50'],
  ['', undefined],
  ['0', undefined],
  ['-1', undefined],
  ['1e1', undefined],
  ['1.234', undefined],
])('the typed gift amount "%s" counts as %s', (typed, amount) => {
  const { text, error } = readGiftAmount(typed, '50.00')
  expect(error ? undefined : text).toBe(amount)
})

test.each<[WalletChoice, Amount, string, string | undefined]>([
  [{ use: 'most' }, '-1', '8.50', '8.50'],
  [{ use: 'most' }, '-1', '0.00', undefined],
  [{ use: 'none' }, 0, '8.50', undefined],
  [{ use: 'own', amount: '9.5' }, '9.5', '10.00', '9.5'],
  [{ use: 'own', amount: '12.5' }, '12.5', '8.50', '8.50'],
])('the wallet choice %o is priced as %s, and with at most %s submits %s', (choice, asked, most, amount) => {
  expect(walletRequest(choice)).toBe(asked)
  expect(walletAmount(choice, { purseDeductPrice: most })).toBe(amount)
})

test('every shop of the order gets the student note once, and the typed remarks stay as they are', () => {
  const remarks = { 1: '放门口', 3: '学生Id:7', 9: 'a shop that has left the order' }
  expect(buyerMessage(remarks, [1, 2])).toEqual({ 1: '放门口' })

  writeStorage('school_user_info', { gender: '女', name: '小满', student_id: '7', parent_contact: '138' })
  const note = '性别:女;姓名:小满;学生Id:7;联系方式:138'
  expect(buyerMessage(remarks, [1, 2, 3])).toEqual({ 1: `放门口 ${note}`, 2: note, 3: '学生Id:7' })
  expect(remarks[1]).toBe('放门口')
})

test('same-city days begin tomorrow when today has no slot left', () => {
  vi.setSystemTime(new Date('2024-05-08T21:00:00+08:00'))
  const nextDay = [{ startTime: '09:00', endTime: '10:00' }]
  expect(deliveryDays({ toDay: [], nextDay })).toEqual([
    { label: '明天(周四)', value: '2024年5月9日(周四)', times: ['09:00~10:00'] },
    { label: '2024年5月10日(周五)', value: '2024年5月10日(周五)', times: ['09:00~10:00'] },
  ])
  expect(deliveryDays({ toDay: nextDay, nextDay })[0].label).toBe('今天(周三)')
  const damaged = { startTime: null as never, endTime: '12:00' }
  expect(deliveryDays({ toDay: [damaged], nextDay })[0].label).toBe('明天(周四)')
})

test('the inline panel orders by the chooser alone, and electronic cards without it', () => {
  const goods = { id: '1', name: '', shopId: '301' }
  const choice = (distributionMode: Mode, address?: object) => ({ distributionMode, address })

  expect(pricedDelivery(goods, choice(Mode.PickUp))).toBeUndefined()
  const under = (shopId?: string) =>
    pricedDelivery(goods, choice(Mode.PickUp, { id: '7', shopId }))?.shopTakeAddressIdMap
  expect([under(), under('9301'), under('0')]).toEqual([{ 301: '7' }, { 9301: '7' }, undefined])
  expect(deliveryProblem(goods, choice(Mode.PickUp))).toBe('请先选择自提地址')
  expect(deliveryProblem(goods, choice(Mode.Express, {}))).toBe('请填写收货地址')
  expect(deliveryProblem(goods, choice(Mode.SameCity, { id: '7' }))).toBe('请先完善当前收货地址的经纬度')

  const card = { ...goods, spuType: '6', productType: '2' }
  expect([pricedDelivery(card), deliveryProblem(card), orderTypeOf(card)]).toEqual([
    { distributionMode: '-1' },
    undefined,
    7,
  ])
  expect(orderTypeOf({ ...card, newCustomerGoods: {} })).toBe(9)
})
