import { showOverApp } from '../over-app'
import StandIn from './StandIn.vue'

/** Opens the scanner of a browser, and of a phone without the plug-in. */
export function scan() {
  return new Promise<string | undefined>((resolve) => {
    const close = showOverApp(StandIn, { onDone: (text?: string) => (close(), resolve(text)) })
  })
}
