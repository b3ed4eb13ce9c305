import { ref } from 'vue'
import { ask } from '@/platform/dialogs'
import { fireAndForget } from '@/platform/native'
import { topPage } from '@/platform/pages'
import { askForPermissions, holdsPermission, openAppSettings, type Permission } from '@/platform/permissions'
import { system } from '@/platform/system'

export interface PermissionNeed {
  /** All are requested together. Whoever refuses the first one goes on with the others. */
  permissions: Permission[]
  /** Requested again after a refusal that ends here, so that it works the next time. */
  again?: Permission[]
  /** The text that offers the phone's settings after a permanent refusal. */
  barred: string
}

/**
 * The camera and photo permissions. Android's prompt gives no reason, so show a `PermissionNotice` while `asking`
 * is true.
 */
export function usePermission() {
  const asking = ref(false)

  async function may({ permissions, again, barred }: PermissionNeed): Promise<boolean> {
    const { value: page } = topPage
    try {
      if (system.platform !== 'android' || (await holdsPermission(permissions[0]))) return true
      asking.value = true
      const state = await askForPermissions(permissions)
      if (state === 'held') return true
      if (state === 'barred' && (await ask(barred))) {
        openAppSettings()
        return false
      }
      if (state === 'refused' && again) fireAndForget(askForPermissions(again))
      // A link that opens another page closes the question too.
      return permissions.length > 1 && page === topPage.value
    } catch {
      return false
    } finally {
      asking.value = false
    }
  }

  return { asking, may }
}
