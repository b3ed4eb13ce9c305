// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { showModal } from '@/platform/dialogs'
import { noteSent, stepState } from '@/store/steps'
import { targets } from '@/store/targets'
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
  const order = targets.order(7)
  noteSent(order, { resolver: 'payment', note: { targets: [order], isTold: true } })
  confirmPayments()
  await eventually(() => expect(stepState(order)).toBe('free'))
  expect(sent).toHaveLength(2)
  expect(showModal).not.toHaveBeenCalled()
})
