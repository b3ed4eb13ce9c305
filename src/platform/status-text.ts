import { ref, watch } from 'vue'
import { topPage } from './pages'

/** For a view over the whole page: while it shows, the status bar has text of this colour, whatever the page's own bar needs. */
export function holdsStatusText(colour: 'black' | 'white', show = ref(true)) {
  watch(
    show,
    (isShown, _before, onCleanup) => {
      const page = topPage.value
      if (!isShown || !page) return
      const { viewText } = page
      page.viewText = colour
      onCleanup(() => (page.viewText = viewText))
    },
    { immediate: true },
  )
}
