import { ref, watch } from 'vue'
import { getLivingTag as getPlatformSettings } from '@/api/account'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { numberOf } from '@/utils/values'

/** The days within which a pick-up must be collected; 0 for no limit. Fetched whenever `isNeeded` turns true. */
export function useSelfLimitDay(isNeeded: () => boolean) {
  const days = ref(0)

  async function load() {
    const settings = await attempt(unwrap(getPlatformSettings()))
    if (settings) days.value = numberOf(settings.selfLimitDay)
  }

  watch(isNeeded, (needed) => needed && load(), { immediate: true })
  return days
}
