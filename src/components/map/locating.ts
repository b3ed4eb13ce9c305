import { ref } from 'vue'
import { askForLocation, isLocationAllowed } from '@/platform/location'
import { system } from '@/platform/system'

/**
 * The location permission. Android's prompt gives no reason, so the page shows its `PermissionNotice` while
 * `asking` is true.
 */
export function useLocationPermission() {
  const asking = ref(false)

  async function mayLocate(): Promise<boolean> {
    if (system.platform !== 'android' || (await isLocationAllowed())) return true
    asking.value = true
    try {
      return await askForLocation()
    } finally {
      asking.value = false
    }
  }

  return { asking, mayLocate }
}
