import { ref } from 'vue'
import { usePermission } from '@/composables/permission'
import { showActionSheet } from '@/platform/dialogs'
import { chooseImage } from '@/platform/picker'

const SOURCES = [
  { source: 'camera', name: '拍照', permission: 'camera' },
  { source: 'album', name: '从相册选择', permission: 'photos' },
] as const

/** Lets the user take or choose a photo. A `PermissionNotice` says what it `needs` while `asking`. */
export function usePhotoChoice() {
  const { asking, may } = usePermission()
  const needs = ref('')

  async function choosePhoto() {
    const choice = await showActionSheet(SOURCES.map(({ name }) => name))
    if (choice === undefined) return undefined
    const { source, name, permission } = SOURCES[choice]
    needs.value = `${name}作为礼品卡背景，需要授权${source === 'camera' ? '相机' : '照片'}权限`
    const isAllowed = await may({
      permissions: [permission],
      again: [permission],
      barred: '权限被拒绝，是否前往开启权限',
    })
    if (!isAllowed) return undefined
    return chooseImage(source)
  }

  return { asking, needs, choosePhoto }
}
