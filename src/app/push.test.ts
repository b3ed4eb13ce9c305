import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { removeStorage, writeStorage } from '@/platform/storage'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { openNotification, startPush } from './push'
import { deletePushAlias, setPushAlias } from './push-alias'

/** The push service. It changes an alias slowly, and refuses to while another change runs. */
const { service, plugin } = vi.hoisted(() => {
  const service = { alias: 'old' as string | undefined, isBusy: false, isSilent: false, listeners: 0 }
  async function change(alias?: string) {
    if (service.isBusy) throw new Error('6022')
    service.isBusy = true
    await new Promise((resolve) => setTimeout(resolve, service.isSilent ? 20_000 : 800))
    service.isBusy = false
    if (service.isSilent) return new Promise(() => {})
    service.alias = alias
  }
  const done = async () => {}
  const plugin = {
    android_init: done,
    ios_requestNotificationAuthorization: done,
    deleteJYJPushAlias: () => change(),
    setJYJPushAlias: ({ userAlias }: { userAlias: string }) => change(userAlias),
    addListener: async () => void service.listeners++,
  }
  return { service, plugin }
})
vi.mock('@/platform/native', async (original) => ({
  ...(await original<object>()),
  phonePlugin: () => plugin,
}))

beforeEach(() => {
  vi.useFakeTimers()
  standAllPages()
  standAtDepth(1)
  Object.assign(service, { alias: 'old', isBusy: false, isSilent: false })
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
  expect(service.listeners).toBe(1)
})

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

test.each([
  ['the last alias asked for', () => (setPushAlias(5), setPushAlias(7)), '7'],
  ['an empty id', () => setPushAlias(''), 'sandbox'],
  ['an alias removed before it was set', () => (setPushAlias(5), deletePushAlias()), undefined],
  [
    'an alias removed while it is being set',
    () => (setPushAlias(5), pass(1500).then(deletePushAlias)),
    undefined,
  ],
  [
    'an alias set while the old one is being removed',
    () => (setPushAlias(5), pass(600).then(() => setPushAlias(7))),
    '7',
  ],
  ['a user who wants none', () => (setPushAlias(5), writeStorage('push_status', false)), 'old'],
])('%s', async (_case, ask, alias) => {
  await ask()
  await pass(5000)
  expect(service.alias).toBe(alias)
})

test('a change without a response holds up the next one for a while', async () => {
  service.isSilent = true
  deletePushAlias()
  await pass(1000)
  service.isSilent = false
  setPushAlias(5)
  await pass(25_000)
  expect(service.alias).toBe('5')
})
