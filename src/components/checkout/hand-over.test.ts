// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { endSession, startSession } from '@/app/session'
import { clearStorage, readStorage, writeStorage } from '@/platform/storage'
import { useBackend } from '../../../tests/backend'
import { readHandOver, Source, writeHandOver } from './hand-over'

const PURCHASE = { source: Source.FlashSale, shoppingCarItemIds: '7', relationId: '8' } as const

const signIn = (id: string) => startSession({ id, thirdSession: 'token' })
const expire = () => endSession({ expired: true })
const buy = () => writeHandOver(PURCHASE)

beforeEach(() => {
  clearStorage()
  useBackend()
})

test.each<[string, (() => unknown)[], string?]>([
  ['a guest, who signs in after somebody else', [() => signIn('1'), expire, buy, () => signIn('2')], '7'],
  ['a guest, whose successor did not buy it', [buy, () => signIn('1'), readHandOver, () => signIn('2')]],
  ['a member, who signs in again', [() => signIn('1'), buy, expire, () => signIn('1')], '7'],
  ['a member, who is followed by another', [() => signIn('1'), buy, expire, () => signIn('2')]],
])('what the checkout finds of a purchase by %s', (_case, steps, found) => {
  steps.forEach((step) => void step())
  expect(readHandOver().shoppingCarItemIds).toBe(found)
})

test.each([
  ['this', {}, true],
  ['another', { purchase: 'newer' }, undefined],
])('when a copy of the browser’s tab has ordered %s purchase', (_which, newest, isOrdered) => {
  signIn('1')
  buy()
  const { purchase } = readHandOver()
  writeStorage('param-orderConfirm', { ...readStorage('param-orderConfirm'), ...newest, isOrdered: true })
  expect(readHandOver(purchase)).toMatchObject({ shoppingCarItemIds: '7' })
  expect(readHandOver(purchase).isOrdered).toBe(isOrdered)
})
