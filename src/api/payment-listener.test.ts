import { expect, test, vi } from 'vitest'
import { httpHooks } from '@/platform/http'
import { saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../tests/backend'
import { pollPayNotice } from './payment-listener'

const LISTENER = '/mallapi/userinfo/listener'
const NOTICE = { notifyType: 'GIFTCARD', notifyContent: '{"amount":5}' }
const poll = () => pollPayNotice(new AbortController().signal)

test('a poll is unsigned and brings the notice', async () => {
  saveUser({ id: 5 })
  saveToken('token')
  const sent = useBackend({ [LISTENER]: NOTICE })
  expect(await poll()).toEqual({ status: 'notice', notice: NOTICE })
  expect(sent[0].headers).toEqual({
    'client-type': 'APP',
    'tenant-id': '1',
    'third-session': 'token',
    user_id: '5',
  })
})

test('polls without a notice say why, and leave no error record', async () => {
  const ended = vi.spyOn(httpHooks, 'ended')
  vi.stubGlobal('fetch', async () => new Response(null, { status: 304 }))
  expect(await poll()).toEqual({ status: 'idle' })

  for (const [body, code, status] of [
    ['', 200, 'refused'],
    [NOTICE, 500, 'refused'],
    [new Error('offline'), 200, 'failed'],
    ['<html>Service Temporarily Unavailable</html>', 503, 'failed'],
    ['<html>Welcome to our Wi-Fi</html>', 200, 'failed'],
  ] as const) {
    useBackend({ [LISTENER]: body }, code)
    expect(await poll()).toEqual({ status })
  }

  const page = new AbortController()
  useBackend({ [LISTENER]: () => (page.abort(), NOTICE) })
  expect(await pollPayNotice(page.signal)).toEqual({ status: 'aborted' })
  expect(ended).not.toHaveBeenCalled()
})
