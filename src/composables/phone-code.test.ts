import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { showToast } from '@/platform/dialogs'
import { useBackend } from '../../tests/backend'
import { usePhoneCode } from './phone-code'

vi.mock('@/platform/dialogs')

const CODE = '/mallapi/phone/code'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const control = (phone = '13800138000') => effectScope().run(() => usePhoneCode('1', () => phone))!

test('one code a minute, counted by the clock even while the phone sleeps', async () => {
  const sent = useBackend({ [CODE]: { code: '0' } })
  const { msgText, getPhoneCode } = control()

  await Promise.all([getPhoneCode(), getPhoneCode()])
  expect(sent.map(({ query }) => query)).toEqual([{ type: '1', phone: '13800138000' }])
  expect(msgText.value).toBe('60秒后可重发')

  vi.advanceTimersByTime(1000)
  expect(msgText.value).toBe('59秒后可重发')
  // No timer runs while the user reads the message in another app.
  vi.setSystemTime(Date.now() + 40_000)
  vi.advanceTimersByTime(1000)
  expect(msgText.value).toBe('18秒后可重发')
  await getPhoneCode()
  expect(sent).toHaveLength(1)

  vi.advanceTimersByTime(18_000)
  expect(msgText.value).toBe('发送验证码')
  await getPhoneCode()
  expect(sent).toHaveLength(2)
})

test('a clock that is set back does not lengthen the wait', async () => {
  useBackend({ [CODE]: { code: '0' } })
  const { msgText, getPhoneCode } = control()
  await getPhoneCode()
  vi.setSystemTime(Date.now() - 9 * 60_000)
  vi.advanceTimersByTime(2000)
  expect(msgText.value).toBe('58秒后可重发')
  vi.advanceTimersByTime(58_000)
  expect(msgText.value).toBe('发送验证码')
})

test('a code that was not sent may be asked for again at once; a wrong number asks for none', async () => {
  let response: object = { code: 90001 }
  const sent = useBackend({ [CODE]: () => response })
  const { msgText, getPhoneCode } = control()
  await getPhoneCode()
  response = { code: 1, msg: '发送太频繁' }
  await getPhoneCode()
  expect(sent).toHaveLength(2)
  expect(msgText.value).toBe('发送验证码')

  await control('1380013800').getPhoneCode()
  expect(sent).toHaveLength(2)
  expect(showToast).toHaveBeenLastCalledWith('请输入正确的手机号码', { duration: 3000 })
})
