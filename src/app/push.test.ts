import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { removeStorage, writeStorage } from '@/platform/storage'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { deletePushAlias, openNotification, setPushAlias, startPush } from './push'

const { calls, plugin } = vi.hoisted(() => {
  const calls: unknown[][] = []
  const plugin = new Proxy(
    {},
    { get: (_plugin, call: string) => async (value?: unknown) => void calls.push([call, value]) },
  )
  return { calls, plugin }
})
vi.mock('@/platform/native', async (original) => ({
  ...(await original<object>()),
  phonePlugin: () => plugin,
}))

beforeEach(() => {
  vi.useFakeTimers()
  standAllPages()
  standAtDepth(1)
  calls.length = 0
  removeStorage('push_status')
})
afterEach(() => void vi.useRealTimers())

const android = (n_extras: object, n_title?: string) => JSON.stringify({ n_extras, n_title })

test.each([
  [android({ type: 1, path: '/pages/micro-page/index?id=5' }), '/pages/micro-page/index?id=5'],
  [{ type: '1', path: '/pages/second-tab/index' }, '/pages/second-tab/index'],
  [
    android({ type: '2', path: 'https://shop.example/a?b=1&c=2' }, '新年 & 好礼'),
    `/pages/public/webview/webview?url=${encodeURIComponent('https://shop.example/a?b=1&c=2')}&title=${encodeURIComponent('新年 & 好礼')}`,
  ],
  [
    { type: 2, path: 'https://shop.example', aps: { alert: { title: '好礼' } } },
    `/pages/public/webview/webview?url=https%3A%2F%2Fshop.example&title=${encodeURIComponent('好礼')}`,
  ],
  [{ type: 3, path: '/pages/micro-page/index' }, '/pages/home/index'],
  [{ type: 1 }, '/pages/home/index'],
  [{ aps: { alert: '好礼' } }, '/pages/home/index'],
  ['{"n_title":"好礼"}', '/pages/home/index'],
  ['not json', '/pages/home/index'],
  [null, '/pages/home/index'],
])('the tapped notification %j opens %s', async (payload, opened) => {
  await openNotification(payload)
  expect(topPage.value!.fullPath).toBe(opened)
})

test('starting again does not listen twice', () => {
  startPush()
  startPush()
  expect(calls.filter(([call]) => call === 'addListener')).toHaveLength(1)
})

test.each([
  [
    'the last alias asked for',
    () => (setPushAlias(5), setPushAlias(7)),
    [['deleteAlias'], ['setAlias', '7']],
  ],
  ['an empty id', () => setPushAlias(''), [['deleteAlias'], ['setAlias', 'sandbox']]],
  ['an alias removed before it was set', () => (setPushAlias(5), deletePushAlias()), [['deleteAlias']]],
  ['a user who wants none', () => (setPushAlias(5), writeStorage('push_status', false)), []],
])('%s', async (_case, ask, made) => {
  ask()
  await vi.advanceTimersByTimeAsync(1000)
  expect(
    calls.map(([call, value]) => [call, ...(value ? [(value as { alias: string }).alias] : [])]),
  ).toEqual(made)
})
