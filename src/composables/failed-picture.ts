import { computed, ref } from 'vue'
import { refreshCount } from '@/platform/pages/pull-down'

/** Remembers that a picture did not load, until it gets another URL or the user pulls down to refresh. */
export function useFailedPicture(url: () => string | undefined) {
  const attempt = () => `${refreshCount.value} ${url()}`
  const failedAttempt = ref<string>()

  return {
    // Pictures that never failed don't depend on the count, so a refresh does not render them again.
    hasFailed: computed(() => failedAttempt.value !== undefined && failedAttempt.value === attempt()),
    markFailed: () => void (failedAttempt.value = attempt()),
  }
}
