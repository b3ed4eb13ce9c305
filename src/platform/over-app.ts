import { createApp, effectScope, ref, type Component } from 'vue'
import { holdsFocus } from './pages/dialog-focus'

/** Renders a view that belongs to no page over the whole app; returns how to take it away. Its dialog has the focus. */
export function showOverApp(view: Component, props: Record<string, unknown>) {
  const app = createApp(view, props)
  const place = document.getElementById('overlays')!.appendChild(document.createElement('div'))
  app.mount(place)
  const focus = effectScope(true)
  focus.run(() => holdsFocus(ref(true), () => place.querySelector<HTMLElement>('[role=dialog]')))
  return () => {
    focus.stop()
    app.unmount()
    place.remove()
  }
}
