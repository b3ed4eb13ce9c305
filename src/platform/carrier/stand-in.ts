import { createApp, type App } from 'vue'
import type { AuthView, Credential } from '.'
import StandIn from './StandIn.vue'

let view: App | undefined
/** Who waits for what the user does in the view. */
let answer: { resolve: (credential: Credential) => void; reject: (reason: { code: number }) => void }

function open(look: AuthView) {
  view = createApp(StandIn, {
    look,
    onConfirmed: (credential: Credential) => answer.resolve(credential),
    onLeft: (code: number) => answer.reject({ code }),
  })
  view.mount(document.getElementById('overlays')!.appendChild(document.createElement('div')))
}

export function login(look: AuthView) {
  if (!view) open(look)
  return new Promise<Credential>((resolve, reject) => (answer = { resolve, reject }))
}

export function close() {
  view?.unmount()
  view = undefined
}
