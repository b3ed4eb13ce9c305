import { createApp, type Component } from 'vue'
import { install } from '@/install'
import { PAGE } from '@/platform/pages/hooks'
import { topPage } from '@/platform/pages'

let unmount = () => {}

/** Draws a component on the page on top. What it exposes comes with it. */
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

export const settled = () => new Promise((done) => setTimeout(done, 20))
