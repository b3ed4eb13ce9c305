import { afterEach, expect, test, vi } from 'vitest'
import { downloadFile } from './transfers'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a download lasts for as long as data comes, and no longer', async () => {
  vi.useFakeTimers()
  const PIECES = 4
  const serve = (lastIsMissing: boolean) => {
    let count = 0
    const body = new ReadableStream({
      async pull(controller) {
        await new Promise((resolve) => setTimeout(resolve, 8000))
        count++
        if (count === PIECES && lastIsMissing) await new Promise(() => {})
        controller.enqueue(new Uint8Array(10))
        if (count === PIECES) controller.close()
      },
    })
    vi.stubGlobal('fetch', async () => new Response(body))
    return downloadFile({ url: '/photo.jpg', timeout: 10_000 })
  }
  const whole = serve(false)
  await vi.advanceTimersByTimeAsync(40_000)
  await expect(whole).resolves.toMatchObject({ statusCode: 200 })

  const stalled = expect(serve(true)).rejects.toMatchObject({ errMsg: '网络超时，请检查网络' })
  await vi.advanceTimersByTimeAsync(50_000)
  await stalled
})

test('a URL is sent encoded and by https:, and what is encoded stays', async () => {
  const fetched = vi.fn(async (_url: string) => new Response())
  vi.stubGlobal('fetch', fetched)
  await downloadFile({ url: ' http://shop\\发票 1|2.pdf?name=a%20b+c\n' })
  expect(fetched.mock.calls[0][0]).toBe('https://shop\\%E5%8F%91%E7%A5%A8%201%7C2.pdf?name=a%20b+c')
})
