import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { openScheme } from '@/platform/outside'
import { makePhoneCall } from '@/platform/phone-call'
import { openServiceChat } from '@/platform/service-chat'
import { system } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { useBackend } from '../../tests/backend'
import { chatOnly, chatOrCall, chatOrHotline, openCustomerService } from './customer-service'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/outside', () => ({ openScheme: vi.fn() }))
vi.mock('@/platform/service-chat', () => ({ openServiceChat: vi.fn(async () => true) }))
vi.mock('@/config/settings', async (original) => {
  const { appConfig } = await original<{ appConfig: object }>()
  return { appConfig: { ...appConfig, serviceHotline: '400-123' } }
})

const CONFIG = '/mallapi/wxuser/config'

beforeEach(() => {
  vi.clearAllMocks()
  system.platform = 'android'
  globalData.wxCustomerUrl = undefined
})

test.each([
  ['0571-8888 6666', '057188886666'],
  ['+86 (571) 8888', '+865718888'],
  [13800138000, '13800138000'],
  ['8888 转 12', '400123'],
  ['0571-88886666-8012', '400123'],
  ['88886666 88887777', '400123'],
  ['*21*138#', '400123'],
  ['0', '400123'],
  [null, '400123'],
])('calling %s dials %s', (phone, dialled) => {
  makePhoneCall(phone)
  expect(openScheme).toHaveBeenCalledExactlyOnceWith(`tel:${dialled}`)
})

test("the shop's link comes first; the platform's is requested once, also for a double tap", async () => {
  const sent = useBackend({ [CONFIG]: { code: 0, data: { platWxCustomerUrl: 'platform' } } })
  await openCustomerService('shop')
  expect(sent).toHaveLength(0)
  expect(await Promise.all([openCustomerService(''), openCustomerService()])).toEqual(['opened', 'ignored'])
  await openCustomerService()
  expect(sent).toHaveLength(1)
  expect(vi.mocked(openServiceChat).mock.calls.flat()).toEqual(['shop', 'platform', 'platform'])
})

test('a chat that does not open leads to a call, a missing link only to a toast', async () => {
  useBackend({ [CONFIG]: { code: 0, data: {} } })
  await chatOrCall('', '123')
  expect(showToast).toHaveBeenCalledWith('请店铺客服先配置下客服链接')
  expect(openScheme).not.toHaveBeenCalled()
  await chatOnly()
  expect(openScheme).not.toHaveBeenCalled()
  await chatOrHotline()
  expect(openScheme).toHaveBeenCalledExactlyOnceWith('tel:400123')

  vi.mocked(openServiceChat).mockResolvedValueOnce(false)
  await chatOrCall('shop', '123')
  expect(openScheme).toHaveBeenCalledWith('tel:123')

  globalData.wxCustomerUrl = 'platform'
  vi.mocked(openServiceChat).mockResolvedValueOnce(false)
  await chatOrHotline()
  expect(openScheme).toHaveBeenLastCalledWith('tel:400123')
})
