import { watch, type Ref } from 'vue'
import { topPage } from '@/platform/pages'

/** For a pale view over the whole page: while it shows, the status bar has dark text, whatever the page's own bar needs. */
export function darkensStatusText(show: Ref<boolean>) {
  watch(
    show,
    (isShown, _before, onCleanup) => {
      const page = topPage.value
      if (!isShown || !page) return
      const { statusText } = page
      page.statusText = undefined
      onCleanup(() => (page.statusText = statusText))
    },
    { immediate: true },
  )
}
