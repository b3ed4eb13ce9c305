import { beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import { endSession, startSession } from '@/app/session'
import { getCurrentPages, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { removeStorage, writeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import { store } from '@/store/store'
import { getToken, removeToken } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { standAllPages } from '../../../tests/pages'
import { askToSignIn, channelOf, completeSignIn } from './sign-in'

vi.mock('@/platform/dialogs')

const user = { id: '7', erpCid: 3, thirdSession: 'token' }
const CODE = '验证码'
const MICRO = '/pages/micro-page/index?id=5'
const ARTICLE = '/pages/article/article-info/index?id=1'
const loginFor = (url: string) => `/pages/login/index?reUrl=${encodeURIComponent(url)}`
const stack = () => getCurrentPages().map(({ fullPath }) => fullPath)

beforeEach(() => {
  standAllPages()
  useBackend()
  removeToken()
  reLaunch('/pages/login/index')
})

test.each([
  ['/pages/micro-page/index?id=5&name=a%26b', '/pages/micro-page/index?id=5&name=a%26b'],
  ['', '/pages/home/index'],
  ['business-circle-plugin', '/pages/home/index'],
  ['https://elsewhere.example/pages/home/index', '/pages/home/index'],
  ['//elsewhere.example', '/pages/home/index'],
])('after signing in for "%s" the app stands at %s', (returnTo, at) => {
  const senTrack = vi.spyOn(track, 'senTrack')
  completeSignIn(user, { way: CODE, page: topPage.value!, returnTo })
  expect(stack()).toEqual([at])
  expect(getToken()).toBe('token')
  expect(store).toMatchObject({ isSession: true, isLogin: true })
  expect(senTrack).toHaveBeenCalledWith('RegisterLoginSucceed', {
    login_method: '验证码',
    is_register: false,
  })
})

test('a late response signs the user in, and opens no other page', () => {
  const left = topPage.value!
  reLaunch('/pages/home/index')
  navigateTo(ARTICLE)
  completeSignIn(user, { way: CODE, page: left, returnTo: MICRO })
  expect(getToken()).toBe('token')
  expect(stack()).toEqual(['/pages/home/index', ARTICLE])

  // The user is reading the agreement. The login page below it is no longer needed.
  reLaunch('/pages/login/index')
  const page = topPage.value!
  navigateTo(ARTICLE)
  completeSignIn(user, { way: CODE, page, returnTo: MICRO })
  expect(stack()).toEqual([MICRO, ARTICLE])
})

test('no login page stays open, and the one on which the user signs in decides what opens next', () => {
  const open = () => {
    reLaunch('/pages/tab-personal/index')
    navigateTo(loginFor('/pages/tab-personal/index'))
    const [, lower] = getCurrentPages()
    navigateTo(loginFor(MICRO))
    return lower
  }
  open()
  completeSignIn(user, { way: CODE, page: topPage.value!, returnTo: MICRO })
  expect(stack()).toEqual([MICRO])

  // A link opened the second one while the first still waited for its response.
  completeSignIn(user, { way: CODE, page: open(), returnTo: ARTICLE })
  expect(stack()).toEqual([MICRO])

  const lower = open()
  navigateTo(ARTICLE)
  completeSignIn(user, { way: CODE, page: lower, returnTo: '/pages/tab-personal/index' })
  expect(stack()).toEqual(['/pages/tab-personal/index', MICRO, ARTICLE])
})

test('only another sign-in makes a response obsolete, not the end of the old session', async () => {
  let respond!: (result: object) => void
  const ask = () => askToSignIn(new Promise((resolve) => (respond = resolve as typeof respond)))
  startSession({ id: '6', thirdSession: 'old' })
  let asked = ask()
  endSession({ expired: true })
  respond({ code: 0, data: user })
  expect(await asked).toEqual(user)

  asked = ask()
  startSession({ id: '6', thirdSession: 'new' })
  respond({ code: 0, data: user })
  expect(await asked).toBeNull()
})

test('a response without a user signs nobody in', () => {
  completeSignIn(null, { way: '密码登录', page: topPage.value!, returnTo: MICRO })
  expect(getToken()).toBe('')
  expect(getCurrentPages()[0].route).toBe('pages/login/index')
})

test('the most specific channel counts', () => {
  removeStorage('newUser')
  globalData.sf = ''
  expect(channelOf()).toBe('QINGHE')
  expect(channelOf('SMART')).toBe('SMART')
  writeStorage('cabinetGroup', 'C12')
  expect(channelOf('SMART')).toBe('C12')
  globalData.sf = 'bargainUserId:9'
  expect(channelOf('SMART')).toBe('bargainUserId:9')
  writeStorage('newUser', 'couponInflate')
  expect(channelOf('SMART')).toBe('couponInflate')
})
