import { beforeEach, expect, test } from 'vitest'
import { clearStorage, readStorage, writeStorage } from '@/platform/storage'
import { forgetUserRecords } from '@/store/user-records'
import { keepEtcOrder, keepFeeResponse, takeEtcOrder, takeFeeResponse } from './hand-over'

const response = { code: '0', data: { orderId: '1' } }

beforeEach(clearStorage)

test('a fee response serves its own plate, once, and an address can take nothing else', () => {
  writeStorage('user_info', { id: '5' })
  keepFeeResponse('浙A8F62K', response)
  expect(takeFeeResponse('浙A8F62K')).toEqual(response)
  expect(takeFeeResponse('浙A8F62K')).toBeUndefined()
  keepFeeResponse('浙A8F62K', response)
  expect(takeFeeResponse('user_info')).toBeUndefined()
  expect(readStorage('user_info')).toEqual({ id: '5' })
})

test('the next user finds no parking order', () => {
  keepFeeResponse('浙A8F62K', response)
  keepEtcOrder(response.data)
  forgetUserRecords()
  expect([takeFeeResponse('浙A8F62K'), takeEtcOrder()]).toEqual([undefined, undefined])
})
