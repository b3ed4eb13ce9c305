import { createApp, h, ref } from 'vue'
import success from '@/assets/icons/check.svg'

/** Where what belongs to no page is drawn, inside the app's column. */
const teleport = '#overlays'

/** Nothing where their file does not come. */
const controls = () => import('./controls').catch(() => undefined)

/** Fetches the controls ahead, so that a dialog about a lost connection can still show. */
export const preloadDialogs = () => void controls()

/**
 * What the one toast on screen is: a toast and the loading indicator share it. A call whose controls arrive late
 * finds another record here when something newer was asked for meanwhile.
 */
let current = { loading: false }
const next = (loading: boolean) => (current = { loading })

interface ToastOptions {
  icon?: 'success'
  /** Milliseconds. */
  duration?: number
}

export async function showToast(message: string, { icon, duration = 2000 }: ToastOptions = {}) {
  const mine = next(false)
  const vant = await controls()
  if (current !== mine) return
  isLoadingShown = false
  vant?.showToast({ message, duration, teleport, icon: icon && success, type: 'text' })
}

/** What is over sooner than this needs no sign: it would only flicker. */
const AT_ONCE = 300
/** A loading indicator was put on screen, and not taken away since. */
let isLoadingShown = false

export async function showLoading(message = '加载中') {
  const mine = next(true)
  await new Promise((slow) => setTimeout(slow, AT_ONCE))
  const vant = current === mine ? await controls() : undefined
  if (current !== mine) return
  isLoadingShown = true
  vant?.showToast({ message, duration: 0, teleport, type: 'loading' })
}

export async function hideLoading() {
  if (!current.loading) return
  const mine = next(false)
  if (!isLoadingShown) return
  const vant = await controls()
  if (current !== mine) return
  isLoadingShown = false
  vant?.closeToast()
}

export interface Modal {
  title?: string
  content: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** For what can't be undone. */
  confirmColor?: string
  cancelColor?: string
}

interface OpenModal {
  text: string
  answer: Promise<boolean>
}

let lastModal: OpenModal | undefined

/**
 * Asks, and answers whether the user confirmed. Dialogs show one after another; one that says what the last one
 * still says is the same dialog, so that three calls failing together are reported once.
 */
export function showModal(modal: Modal): Promise<boolean> {
  const text = JSON.stringify(modal)
  if (lastModal?.text === text) return lastModal.answer
  const answer = Promise.resolve(lastModal?.answer)
    .then(() => openModal(modal))
    .finally(() => {
      if (lastModal === mine) lastModal = undefined
    })
  const mine = { text, answer }
  lastModal = mine
  return answer
}

async function openModal({
  title,
  content,
  showCancel = true,
  confirmText,
  cancelText,
  confirmColor,
  cancelColor,
}: Modal) {
  const vant = await controls()
  // What must be said is said by the browser itself then.
  if (!vant) return showCancel ? confirm(content) : (alert(content), true)
  const confirmed = vant.showDialog({
    title,
    message: content,
    showCancelButton: showCancel,
    confirmButtonText: confirmText ?? '确定',
    cancelButtonText: cancelText ?? '取消',
    confirmButtonColor: confirmColor,
    cancelButtonColor: cancelColor,
    closeOnPopstate: false,
    teleport,
  })
  return confirmed.then(
    () => true,
    () => false,
  )
}

/** Offers a few choices from the bottom; answers with the place of the chosen one, or nothing. */
export async function showActionSheet(choices: string[]): Promise<number | undefined> {
  const vant = await controls()
  if (!vant) return undefined
  return new Promise((resolve) => {
    const show = ref(true)
    let chosen: number | undefined
    const sheet = createApp({
      render: () =>
        h(vant.ActionSheet, {
          show: show.value,
          actions: choices.map((name) => ({ name })),
          cancelText: '取消',
          teleport,
          'onUpdate:show': (value: boolean) => (show.value = value),
          onSelect: (_action: unknown, index: number) => {
            chosen = index
            show.value = false
          },
          onClosed: () => {
            sheet.unmount()
            resolve(chosen)
          },
        }),
    })
    sheet.mount(document.createElement('div'))
  })
}
