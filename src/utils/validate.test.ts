import { expect, test } from 'vitest'
import { invoiceTax, validateEmail, validateMobile } from './validate'

test('what the validators take', () => {
  const pass = (check: (text: string) => boolean, ...texts: string[]) => texts.filter(check)
  expect(pass(validateMobile, '13800138000', '12800138000', '1380013800', '138001380001')).toEqual([
    '13800138000',
  ])
  expect(pass(validateEmail, 'a.b-c@mail.example.com', 'a@b', 'a b@c.de')).toEqual(['a.b-c@mail.example.com'])
  expect(pass(invoiceTax, '91350100M000100Y43', '9135', '913501 00M000100Y4')).toEqual(['91350100M000100Y43'])
})
