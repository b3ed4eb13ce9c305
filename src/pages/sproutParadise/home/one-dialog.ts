import { ref, watchEffect } from 'vue'

/**
 * Shows one dialog at a time: that which is open stays until it is no longer wanted, then the last wanted one of the
 * list opens. So a late response covers nothing that the user is reading, and the back key closes what he sees.
 */
export function useOneDialog<Name extends string>(wanted: () => Record<Name, unknown>) {
  const shown = ref<Name>()
  watchEffect(() => {
    const names = (Object.entries(wanted()) as [Name, unknown][]).flatMap(([name, is]) => (is ? name : []))
    if (!shown.value || !names.includes(shown.value)) shown.value = names.at(-1)
  })
  return shown
}
