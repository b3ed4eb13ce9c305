import { createApp, type Component } from 'vue'

/** Renders a view that belongs to no page over the whole app; returns how to take it away. */
export function showOverApp(view: Component, props: Record<string, unknown>) {
  const app = createApp(view, props)
  const place = document.getElementById('overlays')!.appendChild(document.createElement('div'))
  app.mount(place)
  return () => {
    app.unmount()
    place.remove()
  }
}
