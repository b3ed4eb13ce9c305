import { vi } from 'vitest'
import { createApp, type Component } from 'vue'
import { install } from '@/install'
import { topPage } from '@/platform/pages'
import { PAGE } from '@/platform/pages/hooks'
import { requestCount } from './backend'

let unmount = () => {}

/** Mounts a component on the page on top. What it exposes comes with it. */
export function mount<Methods = unknown>(component: Component, props: object = {}) {
  const app = createApp(component, { ...props }).use(install)
  if (topPage.value) app.provide(PAGE, topPage.value)
  const root = document.body.appendChild(document.createElement('div'))
  const methods = app.mount(root) as Methods
  unmount = () => {
    app.unmount()
    root.remove()
    unmount = () => {}
  }
  return { root, methods }
}

export const unmountLast = () => unmount()

/** Event-loop turns without a change after which nothing more is on its way. */
const QUIET_TURNS = 4

/** Waits until requests have their responses, chunks loaded, and the DOM has stopped changing. */
export async function settled() {
  const snapshot = () => `${requestCount()} ${globalThis.document?.body.innerHTML}`
  for (let quiet = 0; quiet < QUIET_TURNS;) {
    const before = snapshot()
    await vi.dynamicImportSettled()
    quiet = snapshot() === before ? quiet + 1 : 0
  }
}
