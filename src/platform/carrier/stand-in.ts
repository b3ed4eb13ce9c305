import { showOverApp } from '../over-app'
import type { Carrier, Credential } from '.'
import StandIn from './StandIn.vue'

let closeView: (() => void) | undefined

export const login: Carrier['login'] = ({ univerifyStyle }) =>
  new Promise((resolve, reject) => {
    closeView = showOverApp(StandIn, {
      look: univerifyStyle,
      onConfirmed: (authResult: Credential) => resolve({ authResult }),
      onLeft: (code: number) => reject({ code }),
    })
  })

export function close() {
  closeView?.()
  closeView = undefined
}
