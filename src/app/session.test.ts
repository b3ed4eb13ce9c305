import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userInfoGet } from '@/api/account'
import { showModal } from '@/platform/dialogs'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { tabBar } from '@/platform/pages/tab-bar'
import { clearStorage, readStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import { getSharerUserCode, saveSharerUserCode } from '@/store/sharer'
import { store } from '@/store/store'
import { getToken, getUserInfo, saveGuest, saveToken, saveUser } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { useBackend } from '../../tests/backend'
import { eventually } from '../../tests/eventually'
import { standAllPages } from '../../tests/pages'
import { shoppingCartCount } from './cart-badge'
import { doLogin, initPage, isLogin, isUser, loopUser, startSession, watchLogin } from './session'
import { signOut } from './sign-out'

vi.mock('@/platform/dialogs')

const GOODS = '/pages/goods/goods-detail/index?id=5'
const LOGIN = `/pages/login/index?reUrl=${encodeURIComponent(GOODS)}`
const topPath = () => getCurrentPages().at(-1)?.fullPath

beforeEach(() => {
  vi.useFakeTimers()
  standAllPages()
  clearStorage()
  reLaunch(GOODS)
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
  vi.clearAllMocks()
})

const MEMBER = { id: 5, erpCid: 1007, thirdSession: 'token' }

test.each([
  ['nothing stored', undefined, -1],
  ['a guest', 'guest', 0],
  ['a member', MEMBER, 1],
  ['a user without member id', { id: 5, erpCid: 0 }, 2],
])('%s', (_name, user, state) => {
  if (user === 'guest') saveGuest()
  else saveUser(user)
  expect(isUser()).toBe(state)
  expect(isLogin()).toBe(state === 1)
  expect(topPath()).toBe(state < 1 ? LOGIN : GOODS)
})

test('a user without member id is asked first, unless the page insists', async () => {
  saveUser({ id: 5 })
  isLogin()
  expect(topPath()).toBe(GOODS)
  expect(showModal).toHaveBeenCalledWith({
    title: '提示',
    content: '登录失效，请重新登录',
    showCancel: false,
  })
  await vi.runAllTimersAsync()
  expect(topPath()).toBe(LOGIN)

  reLaunch(GOODS)
  isLogin(true)
  // Only this user gets back to what they have opened.
  expect(topPath()).toBe(`${LOGIN}&returnOf=5`)
})

test('a page that waits for the user goes on when a member appears', async () => {
  const waited = loopUser()
  vi.advanceTimersByTime(500)
  saveUser(MEMBER)
  vi.advanceTimersByTime(100)
  await expect(waited).resolves.toBeUndefined()
})

test('only the known fields of a user are kept, and only a record replaces them', () => {
  saveUser({ ...MEMBER, password: 'x', idCardNo: '330', userCertified: { name: '小禾' } })
  saveUser(null)
  saveUser('text')
  expect(readStorage('user_info')).toEqual(MEMBER)
})

test('silent logins made together are one, and a failed one is forgotten', async () => {
  useBackend({ '/mallapi/userinfo': { code: 0, data: {} } })
  await expect(doLogin()).rejects.toThrow()
  expect(getToken()).toBe('')

  const sent = useBackend({ '/mallapi/userinfo': { code: 0, data: MEMBER } })
  expect(await Promise.all([doLogin(), doLogin()])).toEqual(['success', 'success'])
  expect(sent.filter(({ url }) => url.pathname === '/mallapi/userinfo')).toHaveLength(1)
  expect(isUserLogin()).toBe(true)
  expect(store).toMatchObject({ isSession: true, isLogin: true })
  expect(globalData.loginPromise).toBeNull()
})

test('a late response says nothing about the next user', async () => {
  let respond!: (result: object) => void
  const late = () => new Promise<object>((resolve) => (respond = resolve))
  useBackend({ '/mallapi/userinfo': late, '/mallapi/userinfo/logout': late })
  for (const ask of [doLogin, signOut]) {
    saveUser({ id: 5 })
    saveToken('first')
    const asked = ask().catch(() => {})
    await eventually(() => expect(respond).toBeDefined())
    startSession({ ...MEMBER, id: 6, thirdSession: 'second' })
    respond({ code: 0, data: MEMBER })
    await asked
    expect(getToken()).toBe('second')
    expect(getUserInfo()?.id).toBe(6)
    respond = undefined!
  }
})

test('a refused cart count leaves the badge as it was', async () => {
  saveUser(MEMBER)
  saveToken('token')
  for (const response of [
    { code: 0, data: 3 },
    { code: 90001, data: null },
  ]) {
    useBackend({ '/mallapi/shoppingcart/count': response })
    await shoppingCartCount()
    expect(tabBar.items[3].badge).toBe('3')
  }
})

test('an expired sign-in leaves a guest on the login page, once for all calls that fail together', async () => {
  watchLogin()
  useBackend({ '/mallapi/userinfo': { code: 60001 }, '/mallapi/shoppingcart/count': { code: 0, data: 3 } })
  saveUser(MEMBER)
  saveToken('token')
  await shoppingCartCount()
  expect(tabBar.items[3].badge).toBe('3')

  await Promise.allSettled([userInfoGet(), userInfoGet()])
  expect(topPath()).toBe(LOGIN)
  expect(isUser()).toBe(0)
  expect(getToken()).toBe('')
  expect(store.isSession).toBe(false)
  expect(tabBar.items[3].badge).toBe('')
  expect(globalData.shoppingCartCount).toBe('0')

  // The user has gone home to browse. A late response of the old session doesn't change that, a new one does.
  reLaunch('/pages/home/index')
  await userInfoGet().catch(() => {})
  expect(topPath()).toBe('/pages/home/index')
  vi.advanceTimersByTime(2000)
  await userInfoGet().catch(() => {})
  expect(topPath()).toContain('/pages/login/index')

  // On the login page nothing opens again.
  const [page] = getCurrentPages()
  vi.advanceTimersByTime(2000)
  await userInfoGet().catch(() => {})
  expect(getCurrentPages()[0]).toBe(page)
})

test.each([
  [200, { code: 60001 }],
  [401, { code: '401', msg: 'Unauthorized' }],
])('signing out succeeds in a session that is gone already: %i, %o', async (status, response) => {
  watchLogin()
  useBackend({ '/mallapi/userinfo/logout': response }, status)
  saveUser(MEMBER)
  saveToken('token')
  await signOut()
  await vi.advanceTimersByTimeAsync(0)
  expect([isUser(), getToken(), topPath()]).toEqual([0, '', '/pages/home/index'])
  // Only the question before it has shown.
  expect(showModal).toHaveBeenCalledOnce()
})

test("the next user doesn't count as brought by the last one's friend", async () => {
  useBackend({ '/mallapi/userinfo/logout': { code: 0 } })
  saveUser(MEMBER)
  saveSharerUserCode({ sharer_user_code: 'QH1' })
  globalData.sf = 'bargainUserId:9'
  await signOut()
  expect([getSharerUserCode(), globalData.sf]).toEqual(['', ''])
})

test('a sign-out that the server has refused changes nothing', async () => {
  useBackend({ '/mallapi/userinfo/logout': { code: 1, msg: '系统繁忙' } })
  saveUser(MEMBER)
  saveToken('token')
  await signOut().catch(() => {})
  expect([isUser(), getToken()]).toEqual([1, 'token'])
})

test('what was changed on another phone is stored when the profile is next loaded', async () => {
  const profile = { phone: '13900139555', nickName: '禾禾', headimgUrl: 'new.png', erpCid: 2007 }
  useBackend({ '/mallapi/userinfo': { code: 0, data: { ...MEMBER, ...profile } } })
  saveUser({ ...MEMBER, phone: '13800138000', userCode: 'U5' })
  await userInfoGet()
  expect(getUserInfo()).toMatchObject({ ...profile, userCode: 'U5' })
})

test('a cart count that arrives after signing out is not shown', async () => {
  saveUser(MEMBER)
  saveToken('token')
  useBackend({
    '/mallapi/shoppingcart/count': () => {
      saveGuest()
      saveToken('guest')
      return { code: 0, data: 12 }
    },
  })
  await shoppingCartCount()
  expect(tabBar.items[3].badge).toBe('')
})

test('pages start at once in the installed app, for a guest too', async () => {
  saveGuest()
  await expect(initPage()).resolves.toBe('success')
})
