// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { noteSent } from '@/store/steps'
import { targets } from '@/store/targets'
import { useBackend } from '../../../tests/backend'
import { explainRefusal } from './refusals'

vi.mock('@/platform/dialogs')

test.each([
  ['of this car', { code: 0, data: { orderId: '1', plateNo: '浙A8F62K' } }, '支付结果确认中，请稍候'],
  ['of this car, which has no plate', { code: 0, data: { orderId: '1' } }, '支付结果确认中，请稍候', ''],
  ['of another car', { code: 0, data: { orderId: '1', plateNo: '浙A1C777' } }, '您有一笔未支付的停车订单'],
  ['that nobody can tell', new TypeError('Failed to fetch'), '支付结果确认中，请稍候'],
])(
  'an unpaid order while the store has not heard of a payment %s',
  async (_case, order, words, plate = '浙A8F62K') => {
    clearStorage()
    useBackend({ '/vrm-park-api/rest': order })
    noteSent(targets.parkingOrder(1), { phase: 'paying' })
    const popup = { shows: vi.fn(), show: vi.fn(), hide: vi.fn() }
    await explainRefusal(popup as never, plate, {
      code: 90001,
      msg: '您有一笔未支付的停车订单',
      data: null,
    })
    expect(popup.shows).toHaveBeenCalledWith(plate, words, expect.anything(), 'to')
  },
)
