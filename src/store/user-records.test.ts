import { beforeEach, expect, test } from 'vitest'
import { endSession, startSession } from '@/app/session'
import { clearStorage, readStorage, writeStorage } from '@/platform/storage'
import { useBackend } from '../../tests/backend'
import { keepBankCard, lastBankCard, noteWalletOpened, openingForm, walletCard } from './bank-card'
import { handOvers } from './hand-overs'
import { forgetAllKept } from './kept'

const [STUDENT, WALLET, BEGUN, PUSH] = [
  'school_user_info',
  'Account',
  'stepsOnTheirWay',
  'push_status',
] as const
const SEARCHES = 'searchHistory'
const KEYS = [STUDENT, WALLET, 'searchMyOrderList', BEGUN, SEARCHES, PUSH] as const

const signIn = (id: number | string) => startSession({ id, thirdSession: 'token' })
const expire = () => endSession({ expired: true })

const records = handOvers<string>('test')
const write = () => records.write('1', 'his')

beforeEach(() => {
  clearStorage()
  forgetAllKept()
  useBackend()
})

test.each([
  ['signs out', () => endSession(), [PUSH]],
  ['signs in again', () => signIn('5'), KEYS],
  ['is replaced by another', () => signIn(6), [PUSH]],
  ['comes back after an expired sign-in', () => (expire(), expire(), signIn(5)), [BEGUN, SEARCHES, PUSH]],
  ['is followed by another after an expired sign-in', () => (expire(), signIn(6)), [PUSH]],
])('what stays stored when a user %s', (_name, act, kept) => {
  signIn(5)
  for (const key of KEYS) writeStorage(key, 'his' as never)
  act()
  expect(KEYS.filter((key) => readStorage(key))).toEqual(kept)
})

test.each<[string, (() => unknown)[], string?]>([
  ['the member, whose sign-in had run out', [() => signIn(5), write, expire, () => signIn('5')], 'his'],
  ['a guest after that', [() => signIn(5), write, expire]],
  ['another member', [() => signIn(5), write, expire, () => signIn(6)]],
  ['the member, who had signed out', [() => signIn(5), write, endSession, () => signIn(5)]],
  ['whoever signs in after a guest', [() => signIn(5), expire, write, () => signIn(6)], 'his'],
  ['the next but one', [write, () => signIn(5), expire, () => signIn(6)]],
])('what was handed over is found by %s', (_name, steps, found) => {
  for (const step of steps) step()
  expect(records.read('1')).toBe(found)
})

test("a student record that came before a guest's sign-in outlives it", () => {
  writeStorage(STUDENT, { name: '小禾' })
  expire()
  signIn(5)
  expect(readStorage(STUDENT)).toEqual({ name: '小禾' })
})

test('a bank card is known for filling in forms until its user goes, and never stored', () => {
  signIn(5)
  const form = {
    cifName: '林',
    idNo: '33',
    mobilePhone: '138',
    tAcNo: '62',
    messageCode: '',
    messageTaskId: '',
    msg: '',
  }
  keepBankCard(form)
  expect([lastBankCard(), walletCard()]).toEqual([form, undefined])
  keepBankCard(form, { opensWallet: true })
  expect([openingForm(), walletCard()]).toEqual([form, undefined])
  noteWalletOpened()
  expect(walletCard()).toEqual(form)
  signIn(6)
  expect([lastBankCard(), walletCard()]).toEqual([undefined, undefined])
})
