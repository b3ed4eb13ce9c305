import { expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { standAllPages } from '../../tests/pages'
import { scanH5ToMaPage } from './links'

vi.mock('@/platform/dialogs')

test('a scanned web address opens the page that it stands for, and no other text asks', async () => {
  standAllPages()
  reLaunch('/pages/home/index')
  const lookup = vi.fn(async () => ({ data: '/pages/shop/shop-detail/index?id=1' }))
  await scanH5ToMaPage('6901234567890', lookup)
  expect(lookup).not.toHaveBeenCalled()
  await scanH5ToMaPage('https://shop.example/q/1?a=b', lookup)
  expect(lookup).toHaveBeenCalledWith({ url: 'https://shop.example/q/1?a=b' })
  expect(getCurrentPages().at(-1)!.options).toEqual({ id: '1' })
  await scanH5ToMaPage('https://other.example/', async () => ({ data: undefined }), '不是机柜')
  expect(showToast).toHaveBeenCalledWith('不是机柜')
})
