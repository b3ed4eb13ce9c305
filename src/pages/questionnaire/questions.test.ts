// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { blankNames, firstMissing, labelOf, piecesOf, readQuestions, type QuestionNode } from './questions'

test.each<[string, Partial<QuestionNode>, boolean]>([
  ['no answer field', { type: 3 }, false],
  ['null', { type: 5, answer: null }, false],
  ['a score of 0', { type: 8, answer: 0 }, false],
  ['an option whose value is "0"', { type: 3, answer: '0' }, true],
  ['an option whose value is the number 0', { type: 3, answer: 0 }, true],
  ['ticks that were all removed', { type: '4', answer: [] }, false],
  ['blanks without any text', { type: 7, answer: [null, { name: '', value: ' ' }] }, false],
  ['one filled blank', { type: 7, answer: [null, { name: '', value: '花环' }] }, true],
  ['a picture that is only shown', { type: 9, answer: [] }, true],
])('whether a question is answered: %s', (_name, node, isAnswered) => {
  expect(firstMissing([{ ...node, require: true }]) === undefined).toBe(isAnswered)
})

test('only a flag that is on, in any of its forms, makes a question required', () => {
  const missing = [true, 'true', 1, '1', false, 'false', 0, '0', '', undefined].filter((require) =>
    firstMissing([{ type: 1, require }]),
  )
  expect(missing).toEqual([true, 'true', 1, '1'])
})

test('a blank stands where its mark stands', () => {
  const texts = (content?: string | null) =>
    piecesOf(content).map(({ text, hasBlank }) => text + (hasBlank ? '_' : ''))
  expect(texts('我喜欢$input，因为$input。')).toEqual(['我喜欢_', '，因为_', '。'])
  expect(texts('$input$input')).toEqual(['_', '_', ''])
  expect(texts('你的名字')).toEqual(['你的名字_'])
  expect([texts(), texts(null)]).toEqual([['_'], ['_']])
})

test('a blank is saved under the piece of text of its own place, also when the sentence begins with one', () => {
  expect(blankNames(piecesOf('我喜欢$input，因为$input。')).slice(0, 2)).toEqual(['我喜欢', '，因为'])
  expect(blankNames(piecesOf('$input来自，我叫$input，住在'))).toEqual(['来自，我叫', '，住在'])
})

test('questions are read without old answers, and a damaged text gives none', () => {
  expect(readQuestions('[{"type":"1","answer":"x"},null,{"type":10,"answer":"<p>y</p>"}]')).toEqual([
    { type: '1', answer: '' },
    { type: 10, answer: '<p>y</p>' },
  ])
  expect(readQuestions('{"type":1}')).toBeUndefined()
  expect(readQuestions('[{')).toBeUndefined()
})

test('a label is the number and the bare text', () => {
  expect(labelOf({ num: 3, title: '<b>从哪里<i>知道</i></b>的？' })).toBe('3. 从哪里知道的？')
  expect(labelOf({ num: 4, title: '&ldquo;会员日&rdquo;<3次？' })).toBe('4. “会员日”<3次？')
})
