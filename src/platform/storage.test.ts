import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/** A browser's storage, with as much room as a test gives it. */
function useStorage(
  name: 'localStorage' | 'sessionStorage',
  content: Record<string, string> = {},
  room = Infinity,
) {
  const storage = Object.create({
    getItem: (key: string) => content[key] ?? null,
    setItem(key: string, value: string) {
      if (value.length > room) throw new DOMException('full', 'QuotaExceededError')
      content[key] = value
    },
    removeItem: (key: string) => void delete content[key],
  })
  vi.stubGlobal(
    name,
    new Proxy(storage, {
      ownKeys: () => Object.keys(content),
      getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
    }),
  )
  return content
}

const useLocalStorage = (content?: Record<string, string>, room?: number) =>
  useStorage('localStorage', content, room)

beforeEach(() => vi.resetModules())
afterEach(() => vi.unstubAllGlobals())

test('texts and records come back as what they were', async () => {
  useLocalStorage()
  const { readStorage, writeStorage, removeStorage } = await import('./storage')
  writeStorage('newUser', '{"id":null}')
  writeStorage('user_info', { id: null })
  expect([readStorage('newUser'), readStorage('user_info')]).toEqual(['{"id":null}', { id: null }])
  removeStorage('newUser')
  expect(readStorage('newUser')).toBeUndefined()
})

test('a damaged record counts as none', async () => {
  useLocalStorage({ 'shop.user_info': '{broken' })
  const { readStorage } = await import('./storage')
  expect(readStorage('user_info')).toBeUndefined()
})

test('what a full storage refuses lasts for this run, and its older value is gone', async () => {
  const content = useLocalStorage({ 'shop.newUser': '"old"', other: 'x' }, 5)
  const { clearStorage, readStorage, writeStorage } = await import('./storage')
  writeStorage('newUser', 'longer')
  expect(readStorage('newUser')).toBe('longer')
  expect(content).toEqual({ other: 'x' })
  clearStorage()
  expect(readStorage('newUser')).toBeUndefined()
})

test('it outlasts a reload where the tab has room of its own', async () => {
  const content = useLocalStorage({}, 5)
  const session = useStorage('sessionStorage', { 'shop.taken-links': '[]' })
  await import('./storage').then(({ writeStorage }) => writeStorage('newUser', 'longer'))
  vi.resetModules()
  const { clearStorage, readStorage, writeStorage } = await import('./storage')
  expect(readStorage('newUser')).toBe('longer')
  writeStorage('newUser', 'new')
  expect([readStorage('newUser'), content]).toEqual(['new', { 'shop.newUser': '"new"' }])

  writeStorage('newUser', 'longer')
  clearStorage()
  expect([readStorage('newUser'), session]).toEqual([undefined, { 'shop.taken-links': '[]' }])
})

test('damaged values of the tab count as none', async () => {
  useStorage('sessionStorage', { 'shop.kept': 'null', 'shop.own-urls': '[' })
  const { readUntilClosed } = await import('./storage')
  expect([readUntilClosed('kept'), readUntilClosed('own-urls')]).toEqual([[], []])
})

test('a phone brings back what the system cleared', async () => {
  const kept = new Map([['shop.third_session', '"token"']])
  vi.doMock('./native', () => ({
    isNative: true,
    fireAndForget: () => {},
    nativePlugin: () => ({
      keys: async () => ({ keys: [...kept.keys()] }),
      get: async ({ key }: { key: string }) => ({ value: kept.get(key) }),
      set: async ({ key, value }: { key: string; value: string }) => void kept.set(key, value),
      remove: async ({ key }: { key: string }) => void kept.delete(key),
    }),
  }))
  useLocalStorage()
  const { readStorage, removeStorage } = await import('./storage')
  const { restoreStorage } = await import('./storage-copy')
  await restoreStorage()
  expect(readStorage('third_session')).toBe('token')

  // Only a storage that was cleared is filled again: the user has signed out meanwhile.
  removeStorage('third_session')
  kept.set('shop.third_session', '"stale"')
  await restoreStorage()
  expect(readStorage('third_session')).toBeUndefined()
  vi.doUnmock('./native')
})
