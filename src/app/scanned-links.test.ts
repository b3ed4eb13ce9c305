import { expect, test, vi } from 'vitest'
import { showToast } from '@/platform/dialogs'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { standAllPages } from '../../tests/pages'
import { webUrl } from './links'
import { isScanned, scanH5ToMaPage } from './scanned-links'

vi.mock('@/platform/dialogs')
vi.stubGlobal('location', { origin: 'https://shop.example' })

test('a scanned web address opens the page that it stands for, and no other text asks', async () => {
  standAllPages()
  reLaunch('/pages/home/index')
  const lookup = vi.fn(async () => ({ code: 0, data: '/pages/shop/shop-detail/index?id=1' }))
  await scanH5ToMaPage('6901234567890', lookup)
  expect(lookup).not.toHaveBeenCalled()
  await scanH5ToMaPage('https://shop.example/q/1?a=b', lookup)
  expect(lookup).toHaveBeenCalledWith({ url: 'https://shop.example/q/1?a=b' })
  expect(getCurrentPages().at(-1)!.options).toEqual({ id: '1' })
  const data = { page: '/pages/home/index' } as unknown as string
  await scanH5ToMaPage('https://other.example/', async () => ({ code: 0, data }), '不是机柜')
  expect(showToast).toHaveBeenCalledWith('不是机柜')
})

test("the app's own links, as posters carry them, open without the server", async () => {
  standAllPages()
  reLaunch('/pages/home/index')
  const lookup = vi.fn(async () => ({ code: 1 }))
  await scanH5ToMaPage(webUrl('pages/goods/goods-detail/index?scene=7%26a'), lookup)
  expect(lookup).not.toHaveBeenCalled()
  const page = getCurrentPages().at(-1)!
  expect(page.options).toEqual({ scene: '7&a' })
  // Anybody can make such a link.
  expect(isScanned(page)).toBe(false)
})
