import { showOverApp } from '../over-app'
import type { AuthView, Credential } from '.'
import StandIn from './StandIn.vue'

let closeView: (() => void) | undefined
/** Settles the pending `login` call. */
let answer: { resolve: (credential: Credential) => void; reject: (reason: { code: number }) => void }

function open(look: AuthView) {
  closeView = showOverApp(StandIn, {
    look,
    onConfirmed: (credential: Credential) => answer.resolve(credential),
    onLeft: (code: number) => answer.reject({ code }),
  })
}

export function login(look: AuthView) {
  if (!closeView) open(look)
  return new Promise<Credential>((resolve, reject) => (answer = { resolve, reject }))
}

export function close() {
  closeView?.()
  closeView = undefined
}
