import { beforeEach, expect, test } from 'vitest'
import { clearStorage, writeStorage } from '@/platform/storage'
import { saveUser } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { standAllPages, standAtDepth } from '../../../tests/pages'
import { loadPaySettings, passwordGate, storedPaySettings, updatePaySettings } from './pay-password'

const KEY = 'paypaymentuserpassword'
const FREE = { isActive: '1', isPasswordless: '1', passwordlessAmount: '200' }

beforeEach(() => {
  clearStorage()
  standAllPages()
  standAtDepth(2)
})

test.each([
  [undefined, 50, 'none'],
  [FREE, '0.00', 'none'],
  [{ isActive: 0 }, 50, 'unset'],
  [FREE, '200.00', 'free'],
  [FREE, '30', 'free'],
  [FREE, '1000', 'ask'],
  [{ ...FREE, isPasswordless: '0' }, 1, 'ask'],
])('with the settings %j, paying %j is "%s"', (settings, amount, need) => {
  writeStorage(KEY, settings)
  expect(passwordGate(amount)).toBe(need)
})

test('a member of whom the server has no settings yet can set a password', async () => {
  useBackend({ [`/mallapi/${KEY}`]: { code: 0, data: null } })
  saveUser({ id: 'new', phone: '13800138000' })
  expect(await loadPaySettings()).toMatchObject({ phone: '13800138000' })
  expect(passwordGate(50)).toBe('unset')
})

test('a late response overwrites neither a confirmed change nor the next user', async () => {
  useBackend({ [`/mallapi/${KEY}`]: { code: 0, data: FREE } })
  writeStorage(KEY, FREE)
  const beforeChange = loadPaySettings()
  updatePaySettings({ isPasswordless: '0' })
  await beforeChange
  expect(passwordGate(1)).toBe('ask')

  clearStorage()
  const beforeSignIn = loadPaySettings()
  saveUser({ id: 'another' })
  await beforeSignIn
  expect(storedPaySettings()).toBeUndefined()
})
