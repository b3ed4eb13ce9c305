import { effectScope, ref, watch, type Component } from 'vue'
import { loadForTap } from './dialogs'
import { showOverApp } from './over-app'
import { closesByBack, topPage } from './pages'
import { shieldTaps } from './taps'

let latest = ref(false)

/**
 * Loads a full-screen view and shows it over the top page, one at a time. It closes when it emits `close`, by the back
 * key, and when another page comes to the top. Resolves with whether it was shown.
 */
export async function showOverPage(
  load: () => Promise<{ default: Component }>,
  props: Record<string, unknown>,
) {
  const page = topPage.value
  latest.value = false
  const show = (latest = ref(true))

  const view = await loadForTap(load())
  if (!view || !show.value || !page || page !== topPage.value) return false

  const remove = showOverApp(view.default, { ...props, onClose: () => (show.value = false) })
  const scope = effectScope(true)
  scope.run(() => {
    closesByBack(show, { page })
    watch([show, topPage], () => {
      scope.stop()
      remove()
      shieldTaps()
    })
  })
  return true
}
