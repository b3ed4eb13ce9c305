import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hideLoading, showModal } from '@/platform/dialogs'
import { system } from '@/platform/system'
import { saveGuest, saveToken, saveUser } from '@/store/user'
import { useBackend, type Sent } from '../../tests/backend'
import { ReportedError } from './errors'
import { loginHooks, request, requestApi, unwrap } from './request'
import { uploadRequest } from './uploads'

vi.mock('@/platform/dialogs')

const PATH = '/mallapi/test'

beforeEach(saveGuest)
afterEach(() => vi.clearAllMocks())

const signatureOf = ({ headers }: Sent, params: string) =>
  createHash('md5')
    .update(
      `timestamp=${headers.timestamp}&requestId=${headers.requestId}&params=${params}&securityKey=demoqinghes`,
    )
    .digest('hex')

test.each([
  ['a key in both takes the value of the data', `${PATH}?b=2&a=1`, 'get', { c: 3, a: 'z' }, 'a=z&b=2&c=3'],
  ['absent values go out empty', PATH, 'GET', { n: null, m: undefined }, 'm=&n='],
  ['what is no record adds no fields', `${PATH}?a=1`, 'get', true, 'a=1'],
  ['a value is everything after the first "="', `${PATH}?token=a==`, 'delete', undefined, 'token=a=='],
  [
    'values are signed as they read',
    PATH,
    'get',
    { name: '口红 & 粉', ids: [1, 2] },
    'ids=1,2&name=口红 & 粉',
  ],
  ['nothing to send', PATH, 'get', undefined, ''],
])('a query is signed: %s', async (_name, url, method, data, params) => {
  const [call] = await sentBy(() => request(url, method, data))
  expect(
    Object.entries(call.query)
      .sort()
      .map((pair) => pair.join('='))
      .join('&'),
  ).toBe(params)
  expect(call.headers.sign).toBe(signatureOf(call, params))
  // Not every server reads it as a blank.
  expect(call.url.search).not.toContain('+')
})

test.each([
  ['a record', { id: 1, channel: 'QINGHE' }, '{"id":1,"channel":"APP"}'],
  ['a channel of its own stays', { channel: 'SMART' }, '{"channel":"SMART"}'],
  ['a ready JSON text goes as it stands', '{"b": 1}', '{"b": 1}'],
  ['nothing', undefined, undefined],
])('a body is signed as it is sent: %s', async (_name, data, body) => {
  const [call] = await sentBy(() => request(PATH, 'post', data))
  expect(call.body).toBe(body)
  expect(call.headers.sign).toBe(signatureOf(call, body ?? '{}'))
})

async function sentBy(call: () => Promise<unknown>) {
  const sent = useBackend()
  await call()
  return sent
}

test('a form is sent as one, under the signature of its record', async () => {
  const contentType = 'application/x-www-form-urlencoded; charset=UTF-8'
  const [call] = await sentBy(() => requestApi(PATH, 'post', { a: '1 2' }, { contentType }))
  expect(call.body).toBe('a=1+2')
  expect(call.headers).toMatchObject({ 'Content-Type': contentType, sign: signatureOf(call, '{"a":"1 2"}') })
})

test('the headers name the app, the phone and its user', async () => {
  system.platform = 'android'
  const [guest] = await sentBy(() => request(PATH, 'get'))
  expect(guest.headers).toMatchObject({
    'client-type': 'APP',
    'tenant-id': '1',
    os: 'Android',
    'third-session': '',
    user_id: '',
    'app-id': '',
  })

  saveUser({ id: 5, appId: 'wx1' })
  saveToken('token')
  const [member] = await sentBy(() => request(PATH, 'get'))
  expect(member.headers).toMatchObject({ 'third-session': 'token', user_id: '5', 'app-id': 'wx1' })
  expect(member.headers.requestId).toMatch(
    /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/,
  )
  expect(member.headers.requestId).not.toBe(guest.headers.requestId)
})

const dialog = (content: string) => ({ title: '提示', content, showCancel: false })

test.each([
  [200, { code: '0', msg: 'x' }, undefined],
  [200, { code: '', data: 1 }, undefined],
  [200, { code: 90001, msg: 'x' }, undefined],
  [200, { code: 1, msg: '库存不足' }, '库存不足'],
  [200, { msg: 'x' }, 'x'],
  [200, { code: 1 }, '网络连接错误'],
  [200, '<html>', '网络连接错误'],
  [404, {}, '接口请求出错，请检查手机网络'],
  [502, {}, '服务器维护中，请稍后再来'],
  [503, {}, '503错误，服务未启动'],
  [500, { msg: '出错了' }, '出错了'],
  [500, 'oops', '网络连接错误'],
])('status %i with %j shows %s', async (status, response, message) => {
  useBackend({ [PATH]: response }, status)
  const outcome = await request(PATH, 'get').catch((error: unknown) => error)
  if (message) expect(outcome).toMatchObject({ name: 'ReportedError', message })
  else expect(outcome).toEqual(response)
  expect(vi.mocked(showModal).mock.calls).toEqual(message ? [[dialog(message)]] : [])

  // A quiet call ends in the same way, without the dialog.
  vi.mocked(showModal).mockClear()
  const quiet = await request(PATH, 'get', undefined, { quiet: true }).catch((error: unknown) => error)
  expect(quiet).toEqual(outcome)
  expect(showModal).not.toHaveBeenCalled()
})

test.each([
  [500, { code: 1, msg: '券号不存在' }, 1],
  [400, { code: '40001', msg: '库存不足' }, 40001],
  // A server in trouble, or a gateway, may have done what was asked.
  [500, { code: 1 }, undefined],
  [500, { msg: '出错了' }, undefined],
  [504, { code: 1, msg: '请求超时' }, undefined],
  // The login page of a public network, and half a response.
  [200, '<html>', undefined],
  [200, '{"code":0,"data":{"list', undefined],
  // Of these, only this status sends anybody to sign in, and others may count on it.
  [401, { code: 60001, msg: '请先登录' }, 60001],
  [500, { code: 60001, msg: '请先登录' }, undefined],
])('status %i with %j is a refusal by code %s', async (status, response, code) => {
  useBackend({ [PATH]: response }, status)
  const error: unknown = await request(PATH, 'get').catch((error: unknown) => error)
  expect((error as ReportedError).code).toBe(code)
})

test('unwrap accepts code 0 only, unless that response is not ok, and keeps a quiet call quiet', async () => {
  useBackend({ [PATH]: { code: '0', data: 7 } })
  expect(await unwrap(request(PATH, 'get'))).toBe(7)

  useBackend({ [PATH]: { code: 0, ok: false, msg: '奖品已过期', data: null } })
  await expect(unwrap(request(PATH, 'get'))).rejects.toMatchObject({ code: 0 })
  expect(showModal).toHaveBeenCalledExactlyOnceWith(dialog('奖品已过期'))
  vi.mocked(showModal).mockClear()

  useBackend({ [PATH]: { code: 90002, msg: '有未完成的订单', data: 7 } })
  await expect(unwrap(request(PATH, 'get', {}, { quiet: true }))).rejects.toThrow(ReportedError)
  expect(showModal).not.toHaveBeenCalled()
  await expect(unwrap(request(PATH, 'get'))).rejects.toMatchObject({ code: 90002 })
  expect(showModal).toHaveBeenCalledExactlyOnceWith(dialog('有未完成的订单'))
})

test('a connection that fails is told and handed on', async () => {
  useBackend({ [PATH]: new TypeError('fetch failed') })
  await expect(request(PATH, 'get')).rejects.toMatchObject({ cause: { errMsg: '网络连接失败，请检查网络' } })
  expect(showModal).toHaveBeenCalledWith(dialog('接口请求出错：网络连接失败，请检查网络'))
})

test('the caller hears when the dialog of a failed response closes', async () => {
  useBackend({ [PATH]: { code: 1, msg: 'x' } })
  const closed = vi.fn()
  await expect(requestApi(PATH, 'get', undefined, { dialogFinishCallBack: closed })).rejects.toThrow('x')
  expect(closed).toHaveBeenCalledOnce()
})

test.each([60001, 60003])('a late %i for an earlier token leaves the new session alone', async (code) => {
  loginHooks.expired = loginHooks.needed = vi.fn()
  useBackend({ [PATH]: () => (saveToken(`new-${code}`), { code }) })
  await expect(request(PATH, 'get')).rejects.toMatchObject({ code })
  expect(loginHooks.expired).not.toHaveBeenCalled()
})

test('an expired sign-in is handed to the app, whatever the caller hides', async () => {
  loginHooks.expired = vi.fn()
  loginHooks.needed = vi.fn()
  useBackend({ [PATH]: { code: '60001' } })
  await expect(request(PATH, 'get', undefined, { quiet: true })).rejects.toThrow('session过期重新登录')
  useBackend({ [PATH]: { code: 60003 } })
  await expect(request(PATH, 'get')).rejects.toThrow('请先登录商城')
  expect(loginHooks.expired).toHaveBeenCalledOnce()
  expect(loginHooks.needed).toHaveBeenCalledOnce()
  expect(showModal).not.toHaveBeenCalled()
})

test('an upload names its channel and resolves with the text that came', async () => {
  const sent = useBackend({ [PATH]: '{"code":1}' })
  const response = await uploadRequest(PATH, { img: new Blob(['x']) })
  expect(response).toEqual({ statusCode: 200, data: '{"code":1}' })
  const form = sent[0].body as unknown as FormData
  expect([...form.keys()]).toEqual(['channel', 'img'])
  expect(form.get('channel')).toBe('APP')
  expect(sent[0].headers).not.toHaveProperty('sign')
})

test('the loading indicator stays until the last call that shows it has ended', async () => {
  let respond = (_result: object) => {}
  const late = new Promise<object>((resolve) => (respond = resolve))
  useBackend({ '/mallapi/slow': () => late })
  const slow = requestApi('/mallapi/slow', 'get')
  await Promise.all([request(PATH, 'get'), requestApi(PATH, 'get')])
  expect(hideLoading).not.toHaveBeenCalled()
  respond({ code: 0 })
  await slow
  expect(hideLoading).toHaveBeenCalledOnce()
})
