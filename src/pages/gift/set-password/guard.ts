import { ref } from 'vue'
import { attempt } from '@/api/errors'
import { loadPaySettings, storedPaySettings } from '@/app/pay-password'
import { scheduleLoad } from '@/composables/load-on'
import { useNavigation } from '@/composables/navigation'
import { isOff, isOn } from '@/utils/values'

const VERIFICATION = '/pages/gift/set-password/code/index'

/**
 * For a page that is of no use without a payment password: it gives way to the first setting while there is none. True
 * once the page may show. When the settings don't come, the server has the last word.
 */
export function usePasswordGuard() {
  const { replaceWith } = useNavigation()
  // A password that was once set stays; one that was missing may have been set since.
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
