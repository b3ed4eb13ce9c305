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
  ActionSheet,
  closeDialog as close,
  showDialog as show,
  showToast as toast,
  type DialogOptions,
  type ToastOptions,
} from 'vant'
import { createApp, effectScope, h, onScopeDispose, ref, watch, type EffectScope } from 'vue'
import { watchArrowKeys } from './arrow-keys'
import { watchDoubleTaps } from './double-taps'
import { holdsFocus } from './pages/dialog-focus'
import { takeBackKey } from './pages/overlays'
import { topPage } from './pages/stack'
import { watchPickerColumns } from './picker-columns'
import { shieldTaps } from './taps'

export { closeToast } from 'vant'

// Here, so that they work whenever this file has come, also at a second try.
watchArrowKeys()
watchDoubleTaps()
watchPickerColumns()
// An iPhone shows what is pressed only where somebody listens to touches.
document.addEventListener('touchstart', () => {}, { passive: true })

let pressedOn: EventTarget | null = null

/**
 * An Enter key that is held down repeats only where it was pressed. Its repeats would close the next message unseen, and press
 * the button again to which the focus returns.
 */
function holdEnter(event: KeyboardEvent) {
  if (event.key !== 'Enter') return
  if (!event.repeat) pressedOn = event.target
  if (event.target === pressedOn) return
  event.preventDefault()
  event.stopPropagation()
}
window.addEventListener('keydown', holdEnter, { capture: true })

/** Read out at once. Vant makes it a dialog without a name. */
export const showToast = (options: ToastOptions) => toast({ ...options, ...{ role: 'alert', tabindex: -1 } })

/** The Enter key that has answered a dialog does no more: it would press the button to which the focus returns. */
const onKeydown = (event: KeyboardEvent) => event.preventDefault()

let focus: EffectScope | undefined

/** The dialog has the focus while it shows. Vant gives it an id for a name, which no element has. */
export function showDialog(options: DialogOptions) {
  const name = {
    'aria-label': [options.title, options.message].filter(Boolean).join('，'),
    'aria-labelledby': undefined,
  }
  const mine = (focus = effectScope(true))
  mine.run(() => {
    const show = ref(true)
    holdsFocus(show, () => document.querySelector<HTMLElement>('#overlays .van-dialog'))
    // Vant keeps its box, which must not take the focus a frame after it has closed.
    onScopeDispose(() => (show.value = false))
  })
  // A dialog that follows another at once takes over its box, and the layer in `controls.css` doesn't come again.
  shieldTaps()
  return show({ ...options, ...name, ...{ onKeydown } }).finally(() => mine.stop())
}

export function closeDialog() {
  focus?.stop()
  close()
}

let closeSheet = () => {}

/**
 * The sheet of `showActionSheet`. It resolves within the tap on a choice, not after the slide: Safari opens a file chooser for
 * a tap only.
 */
export function chooseAction(choices: string[], teleport: string) {
  // Two taps may have waited while the phone was busy. The second doesn't open another sheet over the first.
  closeSheet()
  const show = ref(true)
  const close = (closeSheet = () => void (show.value = false))
  const stopWatching = watch(topPage, close)
  const closing = new Promise((resolve) => watch(show, resolve, { once: true }))
  void takeBackKey(closing, close).then(stopWatching)
  // The second half of a double tap on what has opened the sheet doesn't close it.
  const closesByTap = ref(false)
  setTimeout(() => (closesByTap.value = true), 400)
  const focus = effectScope(true)
  // The last one: a sheet before it may still slide away.
  const find = () => [...document.querySelectorAll<HTMLElement>('#overlays .van-action-sheet')].at(-1)
  focus.run(() => holdsFocus(show, find))

  return new Promise<number | undefined>((resolve) => {
    const sheet = createApp({
      render: () =>
        h(ActionSheet, {
          show: show.value,
          actions: choices.map((name) => ({ name })),
          cancelText: '取消',
          closeOnClickOverlay: closesByTap.value,
          closeOnPopstate: false,
          teleport,
          'aria-label': '请选择',
          'onUpdate:show': (value: boolean) => (show.value = value),
          onSelect: (_action: unknown, index: number) => {
            show.value = false
            resolve(index)
          },
          onClosed: () => {
            focus.stop()
            sheet.unmount()
            resolve(undefined)
          },
        }),
    })
    sheet.mount(document.createElement('div'))
  })
}
