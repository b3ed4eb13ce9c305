import { expect, test } from 'vitest'
import { getUrlParam, UrlParamHash } from './query'

test.each([
  [UrlParamHash('id=5&sf=abc&id=7', 'id'), '7'],
  [UrlParamHash('id=5', 'x'), undefined],
  [UrlParamHash('a=b=c', 'a'), 'b=c'],
  [UrlParamHash(5, 'a'), {}],
  [getUrlParam('https://shop.example/p?a=1&name=%E7%B2%89', 'name'), '粉'],
  [getUrlParam('id=5&x=%E0%A4%A', 'x'), '%E0%A4%A'],
  [getUrlParam('id=5', 'y'), undefined],
])('%j is %j', (made, expected) => {
  expect(made).toEqual(expected)
})
