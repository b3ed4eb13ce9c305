import { qrcodequery } from '@/api/codes'
import { goodsGetCode } from '@/api/goods'
import { ownUrl } from '@/app/links'
import { withSourceModule } from '@/app/navigate'
import { scanH5ToMaPage } from '@/app/scanned-links'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl } from '@/platform/pages'

async function openBarCode(text: string, sourceModule: string) {
  const response = await goodsGetCode(text)
  if (!response.ok) return
  const found = response.data
  if (!found) return showToast('该商品不存在')
  navigateTo(
    found.length === 1
      ? withSourceModule(pageUrl('/pages/goods/goods-detail/index', { id: found[0].id }), sourceModule)
      : ownUrl(pageUrl('/pages/goods/goods-code-list/index', { goodsList: JSON.stringify(found) })),
  )
}

/** A web code leads to its page, a bar code to its goods. */
export const openScanned = (text: string, sourceModule: string) =>
  text.includes('https://') ? scanH5ToMaPage(text, qrcodequery) : openBarCode(text, sourceModule)
