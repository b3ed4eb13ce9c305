import { showToast } from '@/platform/dialogs'
import { scanCode } from '@/platform/scanner'
import { usePermission } from './permission'
import { useSubmit } from './submit'

/** What a `PermissionNotice` says when any code may be scanned. */
export const SCAN_NEEDS = '扫一扫查看相关商品功能需要授权相机权限，获取本地图片需要获取访问设备照片权限'

/** Requests the camera permission, scans a code and returns its text. Show a `PermissionNotice` while `asking`. */
export function useScanner(onScanned: (text: string) => unknown) {
  const { asking, may } = usePermission()

  const { submit: scan } = useSubmit(async () => {
    const isAllowed = await may({
      permissions: ['camera', 'photos'],
      barred: '扫码和识别本地图片权限被拒绝，是否前往开启权限',
    })
    const text = isAllowed ? await scanCode() : undefined
    if (text === '') await showToast('未识别到内容')
    else if (text) await onScanned(text)
  })

  return { asking, scan }
}
