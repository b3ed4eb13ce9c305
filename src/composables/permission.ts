import { ref } from 'vue'
import { showModal } from '@/platform/dialogs'
import { tell } from '@/platform/native'
import { askForPermissions, holdsPermission, openAppSettings, type Permission } from '@/platform/permissions'
import { system } from '@/platform/system'

export interface PermissionNeed {
  /** Asked for together; the first one decides. */
  permissions: Permission[]
  /** Asked for once more after a refusal, for the next time. */
  again: Permission[]
  /** Offers the way to the phone's settings to a user who has refused for good. */
  barred: string
}

/**
 * Whether the app may use the camera or the photos. Android's own question does not say what for, so `asking` is the
 * time for a `PermissionNotice`.
 */
export function usePermission() {
  const asking = ref(false)

  async function may({ permissions, again, barred }: PermissionNeed): Promise<boolean> {
    try {
      if (system.platform !== 'android' || (await holdsPermission(permissions[0]))) return true
      asking.value = true
      const state = await askForPermissions(permissions)
      if (state === 'barred' && (await showModal({ title: '提示', content: barred }))) openAppSettings()
      if (state === 'refused') tell(askForPermissions(again))
      return state === 'held'
    } catch {
      return false
    } finally {
      asking.value = false
    }
  }

  return { asking, may }
}
