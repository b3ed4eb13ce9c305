import { createHmac } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { signPolicy, uploadFile, uploadFilesParallel } from './object-storage'

const PICTURE = new Blob(['picture'], { type: 'image/png' })
const files = ['blob:one', 'blob:two', 'blob:three', 'blob:four']

let forms: FormData[] = []
let running = 0
let mostRunning = 0
let status = 204

beforeEach(() => {
  forms = []
  mostRunning = 0
  status = 204
  vi.stubGlobal('fetch', async (url: string, call?: { body: FormData }) => {
    if (url.startsWith('blob:')) return new Response(PICTURE)
    mostRunning = Math.max(mostRunning, ++running)
    await new Promise((next) => setTimeout(next))
    running--
    forms.push(call!.body)
    const echo = [...call!.body.values()].filter((value) => typeof value === 'string').join()
    return new Response(status === 204 ? null : echo, { status })
  })
})
afterEach(() => vi.unstubAllGlobals())

test('a file goes to the bucket under a key of its own type, with a signed policy and the file last', async () => {
  const url = await uploadFile('blob:one')
  const [form] = forms
  expect([...form.keys()]).toEqual(['key', 'policy', 'OSSAccessKeyId', 'signature', 'Content-Type', 'file'])
  expect(url).toMatch(/^\/pictures\/mall\/[0-9a-f-]{36}\.png$/)
  expect(url).toBe(`/pictures/${String(form.get('key'))}`)
})

test('the policy holds for half an hour and is signed with the secret', () => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T12:00:00Z') })
  const { policy, signature } = signPolicy({ bucket: 'faces', accessKeySecret: 'secret' })
  vi.useRealTimers()
  expect(atob(policy)).toBe(
    '{"expiration":"2026-05-01T12:30:00.000Z","conditions":[{"bucket":"faces"},["starts-with","$key",""],["content-length-range",0,104857600],["starts-with","$Content-Type",""]]}',
  )
  expect(signature).toBe(createHmac('sha1', 'secret').update(policy).digest('base64'))
})

test('lists keep their order, one after another or three at a time', async () => {
  expect(await uploadFile(files)).toHaveLength(4)
  expect(mostRunning).toBe(1)
  const urls = await uploadFilesParallel(files)
  expect(mostRunning).toBe(3)
  expect(urls).toHaveLength(4)
  expect(new Set(urls).size).toBe(4)
})

test('only status 204 is success, and the error does not repeat what signed the upload', async () => {
  status = 200
  const reason: Error = await uploadFile(files).then(
    () => expect.fail(),
    (error) => error,
  )
  expect(reason.message).toContain('上传失败，状态码：200')
  for (const secret of ['policy', 'OSSAccessKeyId', 'signature'])
    expect(reason.message).not.toContain(String(forms[0].get(secret)))
  expect(forms).toHaveLength(1)
})
