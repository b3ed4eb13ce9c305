import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { startConfig } from '@/config/start-settings'
import { httpRequest } from '@/platform/http'
import { navigateTo } from '@/platform/pages'
import { useBackend } from '../../tests/backend'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { disable, enable, handleError, init } from './error-catcher'

const stray = vi.hoisted(() => ({ rejected: (_reason: unknown, _promise: unknown) => {} }))
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  onStrayErrors: (listeners: { onRejection: typeof stray.rejected }) =>
    (stray.rejected = listeners.onRejection),
  publish: () => {},
}))

const DELIVERY = startConfig.errorPath
const TEN_MINUTES = 10 * 60 * 1000

vi.useFakeTimers()
const app = createApp({})
const before = vi.fn()
app.config.errorHandler = before
init(app)

beforeEach(async () => {
  standAllPages()
  standAtDepth(1)
  useBackend()
  await vi.advanceTimersByTimeAsync(TEN_MINUTES)
})
afterEach(enable)

/** How the server responds to the next delivery. */
async function delivered(responses: Parameters<typeof useBackend>[0] = {}) {
  const sent = useBackend(responses)
  await vi.advanceTimersByTimeAsync(TEN_MINUTES)
  const body = sent.find(({ url }) => url.pathname === DELIVERY)?.body
  return JSON.parse(body ?? '[]') as Record<string, unknown>[]
}

test('component errors reach the handler that was there before, and are kept with their page', async () => {
  navigateTo('/pages/public/webview/webview?url=%2Fbank%2Fcards.html%3Fticket%3D7')
  navigateTo('/pages/micro-page/index?id=5&token=abc')
  const error = new Error('broken')
  app.config.errorHandler!(error, null, 'render')
  stray.rejected('refused', Promise.resolve())
  expect(before).toHaveBeenCalledWith(error, null, 'render')

  const page = { route: 'pages/micro-page/index', options: { id: '5', token: '******' } }
  const below = { options: { url: '/bank/cards.html' } }
  expect(await delivered()).toMatchObject([
    {
      ...{ type: 'ComponentError', message: 'broken', component: 'unknown', lifecycleHook: 'render', page },
      forward_source: below,
    },
    { type: 'PromiseRejection', message: 'Unhandled Promise Rejection', reason: 'refused', page },
  ])
})

test.each([
  [200, { code: 0 }, undefined],
  [200, { code: '90001' }, undefined],
  [200, { code: 60001, msg: 'session过期' }, 'HttpRequestError'],
  [500, { code: 0 }, 'HttpRequestError'],
  [200, new Error('offline'), 'HttpRequestFail'],
])('a response %i %j is kept as %s', async (status, response, type) => {
  useBackend({ '/login': response }, status)
  const body = JSON.stringify({ phone: '138', password: 'secret', encryptedData: 'abc' })
  await httpRequest({ url: '/login?token=abc', method: 'POST', body }).catch(() => {})
  const records = await delivered()
  expect(records.map((record) => record.type)).toEqual(type ? [type] : [])
  if (!type) return
  expect(records[0]).toMatchObject({
    url: '/login?token=******',
    params: { phone: '138', password: '******', encryptedData: '******' },
    forward_source: { route: '没值' },
  })
})

test('a hundred records are kept at most, also through deliveries that fail', async () => {
  for (let n = 1; n <= 101; n++) handleError({ type: 'Test', message: String(n) })
  expect(await delivered({ [DELIVERY]: { code: 1 } })).toHaveLength(100)
  handleError({ type: 'Test', message: 'last' })
  const messages = (await delivered({ [DELIVERY]: new Error('offline') })).map(({ message }) => message)
  expect([messages.length, messages[0], messages.at(-1)]).toEqual([100, '3', 'last'])
  expect(await delivered()).toHaveLength(100)
  expect(await delivered()).toEqual([])
})

test('while disabled it keeps what it has', async () => {
  disable()
  handleError({ type: 'Test', message: 'kept' })
  expect(await delivered()).toEqual([])
  enable()
  expect(await delivered()).toHaveLength(1)
})
