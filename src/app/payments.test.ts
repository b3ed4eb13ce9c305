// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { showModal } from '@/platform/dialogs'
import { isConfirming, noteSent } from '@/store/steps'
import { useBackend } from '../../tests/backend'
import { eventually } from '../../tests/eventually'
import { confirmPayments } from './payments'

vi.mock('@/platform/dialogs')
vi.mock('@/utils/login', async (original) => ({ ...(await original()), isUserLogin: () => true }))

afterEach(() => localStorage.clear())

test('the store is asked about a payment until it has heard of it, and no bad line disturbs the buyer', async () => {
  const responses = [
    () => Promise.reject(new TypeError('offline')),
    () => ({ code: 0, data: { id: '7', isPay: '1', status: '1' } }),
  ]
  const sent = useBackend({ '/mallapi/orderinfo/7': () => responses.shift()!() })
  noteSent('order 7', { resolver: 'payment', note: 'paid' })
  confirmPayments()
  await eventually(() => expect(isConfirming('order 7')).toBe(false))
  expect(sent).toHaveLength(2)
  expect(showModal).not.toHaveBeenCalled()
})
