import { qrcodequery } from '@/api/codes'
import { goodsGetCode } from '@/api/goods'
import { withSourceModule } from '@/app/navigate'
import { usePermission } from '@/composables/permission'
import { showToast } from '@/platform/dialogs'
import { navigateTo, pageUrl } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import { scanH5ToMaPage } from '@/utils/links'

export const SCAN_NOTICE =
  '当您使用APP时，扫一扫查看相关商品功能需要授权相机权限，获取本地图片需要获取访问设备照片权限，不授权上述权限，不影响APP其他功能使用。'

async function openBarCode(text: string) {
  const { ok, data: found } = await goodsGetCode(text)
  if (!ok) return
  if (!found) return showToast('该商品不存在')
  navigateTo(
    found.length === 1
      ? withSourceModule(pageUrl('/pages/goods/goods-detail/index', { id: found[0].id }), '搜索')
      : pageUrl('/pages/goods/goods-code-list/index', { goodsList: JSON.stringify(found) }),
  )
}

/** Scans a code and opens what it stands for: a web code its page, a bar code its goods. */
export function useScan() {
  const { asking, may } = usePermission()
  let isScanning = false

  async function read() {
    const isAllowed = await may({
      permissions: ['camera', 'photos'],
      again: ['camera'],
      barred: '扫码和识别本地图片权限被拒绝，是否前往开启权限',
    })
    return isAllowed ? scanCode() : undefined
  }

  async function scan() {
    if (isScanning) return
    isScanning = true
    const text = await read().finally(() => (isScanning = false))
    if (text === undefined) return
    if (!text) return showToast('未识别到内容')
    const opened = text.includes('https://') ? scanH5ToMaPage(text, qrcodequery) : openBarCode(text)
    await opened
  }

  return { asking, scan }
}
