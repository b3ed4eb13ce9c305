import { beforeEach, expect, test, vi } from 'vitest'
import { carrier } from '@/platform/carrier'
import { showModal, showToast } from '@/platform/dialogs'
import { getCurrentPages, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { getToken } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { standAllPages } from '../../../tests/pages'
import { useOneClickLogin } from './one-click'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/carrier', () => ({
  OTHER_NUMBER: 30002,
  CLOSED: 30003,
  carrier: { preLogin: vi.fn(), login: vi.fn(), closeAuthView: vi.fn(async () => {}) },
}))
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  ownOrigin: () => 'https://shop',
}))

const NUMBER = '/cloud/getPhoneNumber'
const AUTOLOGIN = '/mallapi/userinfo/phone/autologin'

const onOtherNumber = vi.fn()
let handleLogin: () => Promise<void>
const routes = () => getCurrentPages().map(({ route }) => route)

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(carrier.preLogin).mockResolvedValue()
  standAllPages()
  reLaunch('/pages/home/index')
  navigateTo('/pages/login/index')
  const returnTo = '/pages/micro-page/index?id=5'
  handleLogin = useOneClickLogin({ page: topPage.value!, returnTo, onOtherNumber }).handleLogin
})

test.each([
  [20202, '一键登录请先开启数据流量', showModal],
  ['30005', '一键登录请先开启数据流量/检查设备是否支持', showModal],
  [40101, '检查是否正常运营商手机卡，重新尝试!!', showToast],
  ['40201', '检查是否正常运营商手机卡，重新尝试!', showToast],
  [40301, '取号失败,请检查SIM卡是否停机欠费!', showToast],
])('a phone that cannot take part says why: %s', async (code, text, said) => {
  vi.mocked(carrier.preLogin).mockRejectedValue({ code })
  await handleLogin()
  expect(JSON.stringify(vi.mocked(said).mock.calls)).toContain(text)
  expect(carrier.login).not.toHaveBeenCalled()
})

test('who has another number types it; who closes the view goes back', async () => {
  vi.mocked(carrier.login).mockRejectedValueOnce({ code: '30002' })
  await handleLogin()
  expect(onOtherNumber).toHaveBeenCalled()
  expect(routes().at(-1)).toBe('pages/login/index')

  vi.mocked(carrier.login).mockRejectedValueOnce({ code: 30003 })
  await handleLogin()
  expect(routes()).toEqual(['pages/home/index'])
  expect(carrier.closeAuthView).toHaveBeenCalledTimes(2)
})

test('a number that cannot be had is told, then the view closes', async () => {
  vi.useFakeTimers()
  useBackend({ [NUMBER]: { errMsg: '凭证已过期' } })
  vi.mocked(carrier.login).mockResolvedValueOnce({ openid: 'a', access_token: 'b' })
  await handleLogin()
  expect(showToast).toHaveBeenCalledWith('凭证已过期')
  expect(carrier.closeAuthView).not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  expect(carrier.closeAuthView).toHaveBeenCalled()
  vi.useRealTimers()
})

test('after a refusal the open view may be tried again; the number never travels readable', async () => {
  const responses = [
    { code: 1, msg: '系统繁忙' },
    { code: 0, data: { id: 7, thirdSession: 'token' } },
  ]
  const sent = useBackend({ [NUMBER]: { phoneNumber: '13900001111' }, [AUTOLOGIN]: () => responses.shift()! })
  vi.mocked(carrier.login).mockResolvedValue({ openid: 'a', access_token: 'b' })
  await handleLogin()

  const texts = sent
    .filter(({ url }) => url.pathname === AUTOLOGIN)
    .map(({ body }) => JSON.parse(body!).encryptedData as string)
  expect(texts).toHaveLength(2)
  expect(texts[0]).toMatch(/^[\w+/]{22}==:[\w+/]{22}==$/)
  expect(texts[0]).not.toBe(texts[1])
  expect(carrier.closeAuthView).toHaveBeenCalledTimes(1)
  expect(getToken()).toBe('token')
  expect(getCurrentPages().at(-1)!.fullPath).toBe('/pages/micro-page/index?id=5')
})
