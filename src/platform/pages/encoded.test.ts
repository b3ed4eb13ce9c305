import { expect, test } from 'vitest'
import { decodeAgain, encodeAgain } from './encoded'
import { pageUrl, parseUrl } from './url'

const LIST = '/pages/shop/shop-list/index'
const nameIn = (url: string) => decodeAgain(parseUrl(url).query.name!)

test.each(['T恤/衬衫', 'A+B', '鞋,帽', '尺码:L', 'H&M', '拾光 茶具', "L'Oréal #1", '100%棉', 'a=b?c;d@e$f'])(
  'the name %j arrives, however often its link encodes it',
  (name) => {
    const once = encodeURIComponent(name)
    for (const value of [once, encodeURIComponent(once), encodeURIComponent(encodeURI(name))])
      expect(nameIn(`${LIST}?name=${value}&type=2`)).toBe(name)
  },
)

test.each(['%2F', 'A%2FB', '5%41', '100%', '100%25', '50%/件', '%E6%8B%BE', '拾光%2F', 'T恤/衬衫'])(
  'what a user has typed arrives as it is: %j',
  (typed) => expect(nameIn(pageUrl(LIST, { name: encodeAgain(typed) }))).toBe(typed),
)

test('a URL inside a query stays whole', () => {
  const url = 'https://example.com/a?b=1&c=%2F%26'
  expect(parseUrl(pageUrl(LIST, { url, id: 1 })).query).toEqual({ url, id: '1' })
})
