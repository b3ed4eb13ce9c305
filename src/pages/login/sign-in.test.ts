import { beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import { getCurrentPages, navigateTo, reLaunch } from '@/platform/pages'
import { removeStorage, writeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import { store } from '@/store/store'
import { getToken, removeToken } from '@/store/user'
import { useBackend } from '../../../tests/backend'
import { standAllPages } from '../../../tests/pages'
import { channelOf, completeSignIn } from './sign-in'

vi.mock('@/platform/dialogs')

const user = { id: '7', erpCid: 3, thirdSession: 'token' }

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
  completeSignIn(user, '验证码', returnTo)
  expect(getCurrentPages().map(({ fullPath }) => fullPath)).toEqual([at])
  expect(getToken()).toBe('token')
  expect(store).toMatchObject({ isSession: true, isLogin: true })
  expect(senTrack).toHaveBeenCalledWith('RegisterLoginSucceed', {
    login_method: '验证码',
    is_register: false,
  })
})

test('a late response signs the user in and leaves him where he is', () => {
  reLaunch('/pages/home/index')
  navigateTo('/pages/article/article-info/index?id=1')
  completeSignIn(user, '验证码', '/pages/micro-page/index?id=5')
  expect(getToken()).toBe('token')
  expect(getCurrentPages().at(-1)!.fullPath).toBe('/pages/article/article-info/index?id=1')

  // He reads the agreement: the login page below it has done its part.
  reLaunch('/pages/login/index')
  navigateTo('/pages/article/article-info/index?id=1')
  completeSignIn(user, '验证码', '/pages/micro-page/index?id=5')
  expect(getCurrentPages().map(({ route }) => route)).toEqual([
    'pages/micro-page/index',
    'pages/article/article-info/index',
  ])
})

test('a response without a user signs nobody in', () => {
  completeSignIn(null, '密码登录', '/pages/home/index')
  expect(getToken()).toBe('')
  expect(getCurrentPages()[0].route).toBe('pages/login/index')
})

test('the most particular channel counts', () => {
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
