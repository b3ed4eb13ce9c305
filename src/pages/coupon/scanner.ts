import { usePermission } from '@/composables/permission'
import { useSubmit } from '@/composables/submit'
import { scanCode } from '@/platform/scanner'

export const CAMERA_NOTICE =
  '当您使用APP时，扫描券码需要授权相机权限，获取本地图片需要获取访问设备照片权限，不授权上述权限，不影响APP其他功能使用。'

/** Scans a coupon's code. A scan that is cancelled or fails does nothing. */
export function useScanner(onScanned: (text: string) => unknown) {
  const { asking, may } = usePermission()

  const { submit: scan } = useSubmit(async () => {
    const isAllowed = await may({
      permissions: ['camera', 'photos'],
      again: ['camera'],
      barred: '扫码和识别本地图片权限被拒绝，是否前往开启权限',
    })
    const text = isAllowed ? await scanCode() : undefined
    if (text !== undefined) onScanned(text)
  })

  return { asking, scan }
}
