import { expect, test } from 'vitest'
import { destinationOf } from './destination'
import { highlight, namesOf, withWord } from './words'

test('the history keeps ten different words, the newest first', () => {
  const ten = [...'abcdefghij']
  expect(withWord(ten, 'c').join('')).toBe('cabdefghij')
  expect(withWord(ten, 'A').join('')).toBe('Aabcdefghi')
  expect(namesOf([{ name: {} }, { name: '' }, { name: '茶' }])).toEqual(['茶'])
})

test('the typed text is matched letter for letter', () => {
  expect(highlight('axb( a.b(<i>', 'a.b(')).toEqual([
    { text: 'axb( ', isMatch: false },
    { text: 'a.b(', isMatch: true },
    { text: '<i>', isMatch: false },
  ])
})

test.each([
  [
    { shopId: '', forShops: false },
    'goods/goods-list/index?name=100%25&shopId=&searchType=x',
    '店铺id:;搜索内容:100%',
  ],
  [
    { shopId: '3', forShops: false },
    'goods/goods-list/index?title=100%25&shopId=3&searchKeyword=100%25&searchType=x',
    '店铺id:3;搜索内容:100%;',
  ],
  [{ shopId: '3', forShops: true }, 'shop/shop-list/index?name=100%25&searchType=x', '搜索内容:100%'],
])('a search with %o', (search, url, reported) => {
  expect(destinationOf({ keyword: '100%', searchType: 'x', ...search })).toEqual({
    url: `/pages/${url}`,
    reported,
  })
})
