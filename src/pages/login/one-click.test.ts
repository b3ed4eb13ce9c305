import { beforeEach, expect, test, vi } from 'vitest'
import { startSession } from '@/app/session'
import { holdLoading, showModal, showToast } from '@/platform/dialogs'
import { getCurrentPages, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { getToken } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { standAllPages } from '../../../tests/pages'
import { useOneClickLogin } from './one-click'

const carrier = vi.hoisted(() => ({
  preLogin: vi.fn(),
  login: vi.fn(),
  closeAuthView: vi.fn(async () => {}),
}))
vi.mock('@/platform/dialogs')
vi.mock('@/platform/carrier', () => ({ OTHER_NUMBER: 30002, CLOSED: 30003, carrier }))
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  ownOrigin: () => 'https://shop',
}))

const NUMBER = '/cloud/getPhoneNumber'
const AUTOLOGIN = '/mallapi/userinfo/phone/autologin'

const onOtherNumber = vi.fn()
const authResult = { openid: 'a', access_token: 'b' }
let handleLogin: () => Promise<void>
let closeView: () => void
const routes = () => getCurrentPages().map(({ route }) => route)

beforeEach(() => {
  vi.clearAllMocks()
  carrier.preLogin.mockResolvedValue(undefined)
  standAllPages()
  reLaunch('/pages/home/index')
  navigateTo('/pages/login/index')
  const returnTo = '/pages/micro-page/index?id=5'
  ;({ handleLogin, closeView } = useOneClickLogin({ page: topPage.value!, returnTo, onOtherNumber }))
})

test.each([
  [20202, '一键登录请先开启数据流量', showModal],
  ['30005', '一键登录请先开启数据流量/检查设备是否支持', showModal],
  [40101, '检查是否正常运营商手机卡，重新尝试!!', showToast],
  ['40201', '检查是否正常运营商手机卡，重新尝试!', showToast],
  [40301, '取号失败,请检查SIM卡是否停机欠费!', showToast],
])('a phone that cannot take part says why: %s', async (code, text, said) => {
  carrier.preLogin.mockRejectedValue({ code })
  await handleLogin()
  expect(JSON.stringify(vi.mocked(said).mock.calls)).toContain(text)
  expect(carrier.login).not.toHaveBeenCalled()
})

test('who has another number types it; who closes the view goes back', async () => {
  carrier.login.mockRejectedValueOnce({ code: '30002' })
  await handleLogin()
  expect(onOtherNumber).toHaveBeenCalled()
  expect(routes().at(-1)).toBe('pages/login/index')

  carrier.login.mockRejectedValueOnce({ code: 30003 })
  await handleLogin()
  expect(routes()).toEqual(['pages/home/index'])
  expect(carrier.closeAuthView).toHaveBeenCalledTimes(2)
})

test.each([
  ['凭证已过期', '凭证已过期'],
  ['', '取号失败，请稍后再试'],
])('a number that cannot be had is told, then the view closes: %j', async (errMsg, said) => {
  vi.useFakeTimers()
  useBackend({ [NUMBER]: { errMsg } })
  carrier.login.mockResolvedValueOnce({ authResult })
  await handleLogin()
  expect(showToast).toHaveBeenCalledWith(said)
  expect(carrier.closeAuthView).not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  expect(carrier.closeAuthView).toHaveBeenCalled()
  vi.useRealTimers()
})

test.each(['preLogin', 'login'] as const)(
  'who turns to something else ends a %s without a response',
  async (call) => {
    carrier[call].mockReturnValueOnce(new Promise(() => {}))
    const login = handleLogin()
    await vi.waitFor(() => expect(carrier[call]).toHaveBeenCalled())
    closeView()
    await login
    expect(carrier.login).toHaveBeenCalledTimes(call === 'login' ? 1 : 0)
    expect(carrier.closeAuthView).toHaveBeenCalled()
    expect(routes().at(-1)).toBe('pages/login/index')
  },
)

test('a number that is late shows that it is awaited, until the user turns to something else', async () => {
  useBackend({ [NUMBER]: () => new Promise(() => {}) })
  carrier.login.mockResolvedValueOnce({ authResult })
  const login = handleLogin()
  await vi.waitFor(() => expect(holdLoading).toHaveBeenCalledTimes(2))
  closeView()
  await login
  expect(showToast).not.toHaveBeenCalled()
})

test.each([NUMBER, AUTOLOGIN])(
  'a late response of %s replaces nobody who has signed in since',
  async (late) => {
    const responses: Record<string, object> = {
      [NUMBER]: { phoneNumber: '13900001111' },
      [AUTOLOGIN]: { code: 0, data: { id: 7, thirdSession: 'token' } },
    }
    async function respondLate() {
      await Promise.resolve()
      startSession({ id: 8, thirdSession: 'other' })
      return responses[late]
    }
    useBackend({ ...responses, [late]: respondLate })
    carrier.login.mockResolvedValueOnce({ authResult })
    await handleLogin()
    expect(getToken()).toBe('other')
  },
)

test('a refusal closes the view that would hide it; the number never travels readable', async () => {
  const responses = [
    { code: 1, msg: '系统繁忙' },
    { code: 0, data: { id: 7, thirdSession: 'token' } },
  ]
  const sent = useBackend({ [NUMBER]: { phoneNumber: '13900001111' }, [AUTOLOGIN]: () => responses.shift()! })
  carrier.login.mockResolvedValue({ authResult })
  await handleLogin()
  expect(carrier.closeAuthView).toHaveBeenCalledTimes(1)
  expect(routes().at(-1)).toBe('pages/login/index')
  await handleLogin()

  const texts = sent
    .filter(({ url }) => url.pathname === AUTOLOGIN)
    .map(({ body }) => JSON.parse(body!).encryptedData as string)
  expect(texts).toHaveLength(2)
  expect(texts[0]).toMatch(/^[\w+/]{22}==:[\w+/]{22}==$/)
  expect(texts[0]).not.toBe(texts[1])
  expect(carrier.preLogin).toHaveBeenCalledTimes(2)
  expect(getToken()).toBe('token')
  expect(getCurrentPages().at(-1)!.fullPath).toBe('/pages/micro-page/index?id=5')
})
