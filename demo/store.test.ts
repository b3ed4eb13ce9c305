import { afterAll, expect, test } from 'vitest'
import type { Call } from './protocol'
import { createRouter } from './routes'
import { serveShop } from './serve'

const { store, address, close } = await serveShop('public', import.meta.env)
const { members, notices } = store.state
afterAll(close)

test('no two areas define the same route', () => {
  expect(store.duplicates).toEqual([])
})

test.each([
  ['/a/7', {}, 'GET /a/:id'],
  ['/a/rest/', { method: 'x.z' }, 'GET /a/rest'],
  ['/a/rest', { method: 'x.y' }, 'GET /a/rest?method=x.y'],
])('the most specific route responds to %s %o', (path, query, expected) => {
  const routes = ['GET /a/:id', 'GET /a/rest', 'GET /a/rest?method=x.y']
  const find = createRouter(routes.map((route) => [route, () => route]))
  expect(find({ method: 'GET', path, query } as Call)?.endpoint({} as never)).toBe(expected)
})

test('an upload needs no signature, and is served again in any size', async () => {
  const bytes = new Uint8Array([137, 80, 78, 71, 0, 255, 13, 10])
  const body = new FormData()
  body.set('file', new Blob([bytes], { type: 'image/png' }), 'photo.png')
  const upload = (body?: FormData) => fetch(`${address}/mallapi/file/upload`, { method: 'POST', body })

  const { link } = await (await upload(body)).json()
  const served = await fetch(`${address}${link}-jpg_w360_q70`)
  expect(new Uint8Array(await served.arrayBuffer())).toEqual(bytes)
  expect((await upload()).status).toBe(400)
  expect(await (await fetch(`${address}/mallapi/thememobile`)).json()).toMatchObject({ code: 1 })
})

test.each([
  [undefined, 200, 'abcdef'],
  ['bytes=0-1', 206, 'ab'],
  ['bytes=4-', 206, 'ef'],
  ['bytes=4-99', 206, 'ef'],
  ['bytes=-2', 206, 'ef'],
  ['bytes=6-', 416, ''],
])('a video is sent in the parts asked for: %s', async (range, status, text) => {
  store.state.uploads.set('videos/test.mp4', { type: 'video/mp4', data: Buffer.from('abcdef') })
  const response = await fetch(`${address}/pictures/videos/test.mp4`, { headers: range ? { range } : {} })
  expect([response.status, await response.text()]).toEqual([status, text])
})

test.each([
  ['/files/live/goods/list_price_bg.png', 200],
  ['/pictures/live/goods/list_price_bg.png', 404],
  ['/pictures/live/misspelt.png', 404],
  ['/bucket/live/mc.png-jpg_w360_q90', 200],
])('each picture host serves only what lies there: %s', async (path, status) => {
  expect((await fetch(address + path)).status).toBe(status)
})

test('the listener holds its request until a notice comes or the app gives up', async () => {
  const headers = { 'third-session': members.signIn(members.first).thirdSession }
  const listen = (signal?: AbortSignal) => fetch(`${address}/mallapi/userinfo/listener`, { headers, signal })
  const isListening = () => expect.poll(() => notices.isListening(members.first), { timeout: 15_000 })

  const held = listen()
  await isListening().toBe(true)
  notices.send(members.first, { type: 'GIFTCARD' })
  expect(await (await held).json()).toEqual({ type: 'GIFTCARD' })

  const leaving = new AbortController()
  const aborted = listen(leaving.signal).catch(() => 'aborted')
  await isListening().toBe(true)
  leaving.abort()
  expect(await aborted).toBe('aborted')
  await isListening().toBe(false)
})
