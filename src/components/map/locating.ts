import { ref } from 'vue'
import { askForLocation, isLocationAllowed } from '@/platform/location'
import { system } from '@/platform/system'

/**
 * Whether the app may know where the phone is. Android's own question does not say what for, so `asking` is the time
 * for the page to show its `PermissionNotice`.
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
