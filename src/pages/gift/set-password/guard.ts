import { ref } from 'vue'
import { attempt } from '@/api/errors'
import { loadPaySettings, storedPaySettings } from '@/app/payments/pay-password'
import { scheduleLoad } from '@/composables/load-on'
import { useNavigation } from '@/composables/navigation'
import { isOff, isOn } from '@/utils/values'

const VERIFICATION = '/pages/gift/set-password/code/index'

/**
 * For a page that needs a payment password. While there is none, the page for setting one replaces it. Returns true
 * once the page may show. If the settings can't be loaded, it shows too, and the server decides.
 */
export function usePasswordGuard() {
  const { replaceWith } = useNavigation()
  // A password can't be removed, so a stored "set" is still right. A stored "not set" may be outdated.
  const mayShow = ref(isOn(storedPaySettings()?.isActive))

  if (!mayShow.value) {
    scheduleLoad(async () => {
      const settings = await attempt(loadPaySettings())
      if (isOff(settings?.isActive)) replaceWith(VERIFICATION)
      else mayShow.value = true
    }, {})
  }
  return mayShow
}
