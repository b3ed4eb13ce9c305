import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { system } from '@/platform/system'
import { useBackend } from '../../tests/backend'
import { getServerNo } from './update'

vi.mock('@/platform/dialogs')

beforeEach(() => void vi.clearAllMocks())

const file = { versionCode: 121, downloadUrl: 'https://shop.example/a.apk', versionCodeIOS: 119 }
const APP_STORE = 'itms-apps://apps.example/app/id1'
const store = { versionCodeIOS: '130', downloadUrlIOS: 'https://store.example/app' }

test.each([
  ['android', { ...file, forceUpdate: true }, { ...file, forceUpdate: true, updateType: 'forcibly' }],
  ['android', { ...file, updateType: 'solicit', forceUpdate: true }, { updateType: 'solicit' }],
  ['android', file, { updateType: 'solicit' }],
  ['ios', { ...file, ...store }, { versionCode: '130', downloadUrl: store.downloadUrlIOS }],
  ['ios', { ...file, ...store, downloadUrlIOS: APP_STORE }, { downloadUrl: APP_STORE }],
  ['ios', { ...file, ...store, downloadUrlIOS: 'itms-appss://apps.example/app/id1' }, { versionCode: '130' }],
  ['android', { ...file, downloadUrl: 'market://details?id=shop' }, { versionCode: 121 }],
  ['android', { ...file, downloadUrl: APP_STORE }, undefined],
  ['ios', file, '已是最新版本'],
  ['android', { ...file, versionCode: '120' }, '已是最新版本'],
  ['android', { versionCode: 121 }, undefined],
  ['android', { ...file, downloadUrl: 'http://shop.example/a.apk' }, undefined],
  ['android', 'no json', undefined],
  ['android', new Error('offline'), undefined],
] as const)('on %s the version file %j gives the user who asked %j', async (platform, response, outcome) => {
  system.platform = platform
  useBackend({ '/cfshop-h5/app/devduvirivorivovezuv.uziv': response })
  const offer = vi.fn()
  const installed = { versionCode: 120, versionName: '1.2.0' }
  await getServerNo(installed, true, offer)
  expect(vi.mocked(showToast).mock.calls).toEqual(typeof outcome === 'string' ? [[outcome]] : [])
  if (typeof outcome === 'object') expect(offer).toHaveBeenCalledWith(expect.objectContaining(outcome))
  else expect(offer).not.toHaveBeenCalled()

  vi.clearAllMocks()
  await getServerNo(installed, false, offer)
  expect(showToast).not.toHaveBeenCalled()
})
