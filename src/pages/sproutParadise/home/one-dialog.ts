import { ref, watchEffect } from 'vue'

/**
 * Shows one dialog at a time. The open one stays as long as it is wanted. Then the last wanted one in the list opens.
 * So a late response never covers what the user is reading, and the back key closes what they see.
 */
export function useOneDialog<Name extends string>(wanted: () => Record<Name, unknown>) {
  const shown = ref<Name>()
  watchEffect(() => {
    const names = (Object.entries(wanted()) as [Name, unknown][]).flatMap(([name, is]) => (is ? name : []))
    if (!shown.value || !names.includes(shown.value)) shown.value = names.at(-1)
  })
  return shown
}
