import { expect, test } from 'vitest'
import { cardNumberIn, createPrivateTexts } from './private-texts'

const CARD = '6217000010011234'

test.each([
  ['陈大禾', '林小禾', false],
  ['林小禾', '林小禾', true],
  ['林*禾', '林小禾', true],
  ['陈*禾', '林小禾', false],
  ['138****8000', '13800138000', true],
  ['138****8001', '13800138000', false],
  ['', 'a@b.cn', false],
  [undefined, 'a@b.cn', true],
  [cardNumberIn('6217 0000 1001 1234'), CARD, true],
  [cardNumberIn('6222 0000 1001 1234'), CARD, false],
  [cardNumberIn('6217 **** **** 1234'), CARD, true],
  [cardNumberIn('尾号1234'), CARD, true],
  [cardNumberIn('尾号1235'), CARD, false],
])('a record that shows %s, for the entered %s: %s', (shown, entered, isIt) => {
  const texts = createPrivateTexts<'field'>()
  expect(texts.areIn({ field: shown }, texts.digests({ field: entered }))).toBe(isIt)
})

test('after a restart whole texts are told by their digests, and hidden ones can’t be', () => {
  const noted = createPrivateTexts<'name'>().digests({ name: '林小禾' })
  expect(JSON.stringify(noted)).not.toContain('林')
  const { areIn } = createPrivateTexts<'name'>()
  expect(['林小禾', '陈大禾', '陈*禾'].map((name) => areIn({ name }, noted))).toEqual([true, false, true])
})
