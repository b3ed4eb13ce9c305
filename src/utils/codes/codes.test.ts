import { expect, test } from 'vitest'
import { barCodeUrl } from './bar-code'
import { qrCodeUrl } from './qr-code'

test('a text that no code can hold gives no picture', () => {
  const urls = [qrCodeUrl(null), qrCodeUrl('x'.repeat(5000)), barCodeUrl(''), barCodeUrl('会员')]
  expect(urls).toEqual(['', '', '', ''])
})
