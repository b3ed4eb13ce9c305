import { beforeEach, expect, test } from 'vitest'
import { clearStorage, readStorage, writeStorage } from '@/platform/storage'
import { forgetUserRecords } from '@/store/user-records'
import { keepEtcOrder, keepFeeAnswer, takeEtcOrder, takeFeeAnswer } from './hand-over'

const answer = { code: '0', data: { orderId: '1' } }

beforeEach(clearStorage)

test('a fee answer serves its own plate, once, and an address can take nothing else', () => {
  writeStorage('user_info', { id: '5' })
  keepFeeAnswer('浙A8F62K', answer)
  expect(takeFeeAnswer('浙A8F62K')).toEqual(answer)
  expect(takeFeeAnswer('浙A8F62K')).toBeUndefined()
  keepFeeAnswer('浙A8F62K', answer)
  expect(takeFeeAnswer('user_info')).toBeUndefined()
  expect(readStorage('user_info')).toEqual({ id: '5' })
})

test('the next user finds no parking order', () => {
  keepFeeAnswer('浙A8F62K', answer)
  keepEtcOrder(answer.data)
  forgetUserRecords()
  expect([takeFeeAnswer('浙A8F62K'), takeEtcOrder()]).toEqual([undefined, undefined])
})
