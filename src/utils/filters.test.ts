import { expect, test } from 'vitest'
import {
  bankCard,
  formatImg360,
  formatImg750,
  fourNums,
  onlyFourBank,
  phoneEncryption,
  rounding,
} from './filters'

test.each([
  [formatImg750('/pictures/a.jpg'), '/pictures/a.jpg-jpg_w750_q70'],
  [formatImg750('/pictures/a.gif'), '/pictures/a.gif-gif_q90_s80'],
  [formatImg750('https://other.example/a.jpg'), 'https://other.example/a.jpg'],
  [formatImg750(''), '/pictures/live/img/no_pic.png'],
  [formatImg360(['/pictures/a.jpg', '/pictures/b.jpg']), '/pictures/a.jpg-jpg_w360_q90'],
  [formatImg360([]), '/pictures/live/img/no_pic.png'],
  [formatImg360('/pictures/a.gif'), '/pictures/a.gif'],
  [phoneEncryption('13812348000'), '138****8000'],
  [phoneEncryption('1381234'), '138****'],
  [phoneEncryption(13812348000), '138****8000'],
  [phoneEncryption(null), ''],
  [bankCard('6222020200112233'), '6222 **** **** 2233'],
  [bankCard('6222020200112233445'), '6222 **** **** *** 3445'],
  [bankCard('62220202'), '62220202'],
  [onlyFourBank('6222020200112233445'), '*********** 3445'],
  [fourNums('123456789'), '1234 5678 9'],
  [rounding(3), 3],
  [rounding('2.25'), '2.3'],
  [rounding('abc'), ''],
])('%j is %j', (made, expected) => {
  expect(made).toEqual(expected)
})
