import { expect, test } from 'vitest'
import { isIdNumber } from './identification/id-number'
import { readNotice } from './success/notice'

test.each([
  [{ txnAmt: 990, discountAmount: 100 }, ['8.90', '9.90', '1.00']],
  [{ txnAmt: '990', discountAmount: 0 }, ['9.90', undefined, undefined]],
  [{ txnAmt: 1, discountAmount: null }, ['0.01', undefined, undefined]],
])('a till’s notice %o shows %o', (notice, shown) => {
  const { paid, full, discount } = readNotice(JSON.stringify(notice))!
  expect([paid, full, discount]).toEqual(shown)
})

test.each(['', '{"txn', 'null', '{}', '{"txnAmt":null}'])('%j is no payment', (text) =>
  expect(readNotice(text)).toBeUndefined(),
)

test.each([
  ['33010619960812482x', true],
  ['330106199613124821', false],
  ['330106199608004821', false],
  ['330106199608324821', false],
  ['330106960812482', true],
  ['33010696081248', false],
  ['030106199608124821', false],
])('%s is an ID number: %s', (text, valid) => expect(isIdNumber(text)).toBe(valid))
