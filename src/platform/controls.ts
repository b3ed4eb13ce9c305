// The controls behind dialogs.ts, in a chunk of their own: no page needs them for its first render.
import 'vant/es/style/base.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/button/index.css'
import 'vant/es/toast/index.css'
import 'vant/es/dialog/index.css'
import 'vant/es/action-sheet/index.css'
import '@/styles/controls.css'

import {
  closeDialog as close,
  showDialog as show,
  showToast as toast,
  type DialogOptions,
  type ToastOptions,
} from 'vant'
import { effectScope, ref, type EffectScope } from 'vue'
import { watchArrowKeys } from './arrow-keys'
import { holdsFocus } from './pages/dialog-focus'

export { ActionSheet, closeToast } from 'vant'

// Here, so that they work whenever this file has come, also at a second try.
watchArrowKeys()

/** Read out at once. Vant makes it a dialog without a name. */
export const showToast = (options: ToastOptions) => toast({ ...options, ...{ role: 'alert', tabindex: -1 } })

let focus: EffectScope | undefined

/** The dialog has the focus while it shows. Vant gives it an id for a name, which no element has. */
export function showDialog(options: DialogOptions) {
  const name = {
    'aria-label': [options.title, options.message].filter(Boolean).join('，'),
    'aria-labelledby': undefined,
  }
  const mine = (focus = effectScope(true))
  mine.run(() => holdsFocus(ref(true), () => document.querySelector<HTMLElement>('#overlays .van-dialog')))
  return show({ ...options, ...name }).finally(() => mine.stop())
}

export function closeDialog() {
  focus?.stop()
  close()
}
