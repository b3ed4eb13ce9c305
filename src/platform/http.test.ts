import { afterEach, expect, test, vi } from 'vitest'
import { httpRequest } from './http'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** A server that takes the call and never responds, or stalls within its response. */
const silent = (_url: string, { signal }: RequestInit) =>
  new Promise<Response>((_resolve, fail) => signal!.addEventListener('abort', () => fail(signal!.reason)))

const stalling = async (url: string, call: RequestInit) => ({ status: 200, text: () => silent(url, call) })

/** The native shell's `fetch` ignores the signal. */
const deaf = () => new Promise(() => {})

test.each([silent, stalling, deaf])('a call without a response ends in time', async (server) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', server)
  const ended = expect(httpRequest({ url: '/a' })).rejects.toMatchObject({ errMsg: '网络超时，请检查网络' })
  await vi.advanceTimersByTimeAsync(60_000)
  await ended
})

test.each([silent, deaf])('a call that its caller gave up says so', async (server) => {
  vi.stubGlobal('fetch', server)
  const caller = new AbortController()
  const ended = expect(httpRequest({ url: '/a', signal: caller.signal })).rejects.toMatchObject({
    errMsg: 'interrupted',
  })
  caller.abort()
  await ended
})

test('while the page goes, nobody hears of the requests that end with it', async () => {
  vi.useFakeTimers()
  const window = Object.assign(new EventTarget(), { location: { href: 'https://shop.example/' } })
  vi.stubGlobal('window', window)
  vi.resetModules()
  const reloaded = await import('./http')
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  window.dispatchEvent(new Event('pagehide'))
  const heard = vi.fn()
  reloaded.httpRequest({ url: '/a' }).catch(heard)
  await vi.advanceTimersByTimeAsync(9000)
  expect(heard).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(heard).toHaveBeenCalledOnce()
})
