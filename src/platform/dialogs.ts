import { watch } from 'vue'
import success from '@/assets/icons/check.svg'
import error from '@/assets/icons/cross.svg'
import { takeBackKey } from './pages/overlays'
import { reloadApp, topPage } from './pages/stack'

/** The element for everything that belongs to no page, inside the app's column. */
const teleport = '#overlays'

const load = () => import('./controls')
/** Resolves with undefined when their chunk can't be loaded. One lost request must not cost a message its dialog. */
const controls = () =>
  load()
    .catch(load)
    .catch(() => undefined)

/** Loads the controls in advance, so that a dialog about a lost connection can still show. */
export const preloadDialogs = () => void controls()

const sleep = (duration: number) => new Promise((resolve) => setTimeout(resolve, duration))

/*
 * Toasts and the loading indicator share one Vant toast. A toast replaces the indicator, while the indicator waits
 * until a toast has been read. After an `await`, each call checks by these records that it is still the latest.
 */
let latestToast: object | undefined
let latestLoading: object | undefined
let toastRead: Promise<unknown> | undefined
let isLoadingShown = false

const ICONS = { success, error }
const PILL = 'toast-pill'

interface ToastOptions {
  icon?: keyof typeof ICONS
  /** Milliseconds. */
  duration?: number
  /** "top" is a small line under the page's bar, which covers nothing and goes with its page. */
  position?: 'top' | 'middle' | 'bottom'
}

export async function showToast(
  message: string,
  { icon, duration = 2000, position = 'middle' }: ToastOptions = {},
) {
  const mine = (latestToast = {})
  latestLoading = undefined
  const loaded = controls()
  toastRead = loaded.then(() => sleep(duration))
  const vant = await loaded
  if (latestToast !== mine) return
  isLoadingShown = false
  const className = position === 'top' ? PILL : ''
  vant?.showToast({
    message,
    duration: 0,
    position,
    teleport,
    icon: icon && ICONS[icon],
    type: 'text',
    className,
  })
  const close = () => latestToast === mine && !isLoadingShown && vant?.closeToast()
  // Vant doesn't extend its own timer when a second message has the same text, so the toast is closed here.
  void toastRead.then(close)
  if (position === 'top') watch(topPage, close, { once: true })
}

/** A task that ends sooner than this shows no indicator: it would only flicker. */
const AT_ONCE = 300

/** Tasks that the user has started by a tap, and waits for. */
let awaitedTasks = 0

export async function whileAwaited<Result>(task: () => Promise<Result>) {
  awaitedTasks++
  try {
    return await task()
  } finally {
    awaitedTasks--
  }
}

/** A box in the middle if the user waits for a task they started, or a thin line while a page loads by itself. */
export async function showLoading(message = '加载中') {
  const saysMore = message && message !== '加载中'
  const className = awaitedTasks || saysMore ? '' : PILL
  const mine = (latestLoading = {})
  await Promise.all([sleep(AT_ONCE), toastRead])
  const vant = latestLoading === mine ? await controls() : undefined
  if (latestLoading !== mine) return
  isLoadingShown = true
  vant?.showToast({ message, duration: 0, teleport, type: 'loading', className })
}

/** Callers of `holdLoading` that are still waiting. While there are any, the end of a request hides nothing. */
let held = 0

/** Shows the indicator until the returned function is called. */
export function holdLoading() {
  held++
  void whileAwaited(showLoading)
  return () => {
    held--
    void hideLoading()
  }
}

export async function hideLoading() {
  if (held) return
  latestLoading = undefined
  if (!isLoadingShown) return
  const vant = await controls()
  if (latestLoading || !isLoadingShown) return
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
  /** For a question that is not about the page under it, such as one about an update. */
  outlivesPage?: boolean
}

interface OpenModal {
  text: string
  result: Promise<boolean>
}

let lastModal: OpenModal | undefined

/**
 * Asks, and returns whether the user confirmed. A question closes as if cancelled when another page replaces the one
 * that asked it; a dialog that only tells something stays. Dialogs show one after another. One that repeats
 * the open dialog is not shown again, so that three calls failing together are reported once.
 */
export function showModal(modal: Modal): Promise<boolean> {
  const text = JSON.stringify(modal)
  if (lastModal?.text === text) return lastModal.result
  const page = topPage.value
  const isStale = () => modal.showCancel !== false && !modal.outlivesPage && topPage.value !== page
  const result = Promise.resolve(lastModal?.result)
    .then(() => openModal(modal, isStale))
    .finally(() => {
      if (lastModal === mine) lastModal = undefined
    })
  const mine = { text, result }
  lastModal = mine
  return result
}

export const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })

/** Resolves with true for "确定". */
export const ask = (content: string) => showModal({ title: '提示', content })

/** Asks before a step that the user may regret. */
export const confirmStep = (content: string, title?: string) =>
  showModal({ title, content, cancelText: '我再想想', confirmColor: 'var(--red)' })

/** Tells the user that a part of the app could not be loaded, after a tap that needed it. */
export async function reportMissingFile() {
  if (await showModal({ content: '打开失败，请检查网络', confirmText: '重新加载' })) reloadApp()
}

/** Loads a part of the app that a tap needs. If that fails, it tells the user and resolves with undefined. */
export const loadForTap = <Part>(file: Promise<Part>) =>
  file.finally(holdLoading()).catch(() => void reportMissingFile())

async function openModal(
  { title, content, showCancel = true, confirmText, cancelText, confirmColor, cancelColor }: Modal,
  isStale: () => boolean,
) {
  // The page that asks must not be closed while the dialog's chunk loads.
  const vant = await takeBackKey(controls(), () => {})
  if (isStale()) return false
  // Without the chunk, the browser's own dialogs do the job.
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
  let result: (confirmed: boolean) => void
  const answered = new Promise<boolean>((resolve) => (result = resolve))
  confirmed.then(
    () => result(true),
    () => result(false),
  )
  const close = () => {
    vant.closeDialog()
    result(!showCancel)
  }
  const stopWatching = watch(isStale, close)
  // The back key counts as the cancel button, or as the only button.
  return takeBackKey(answered, close).finally(stopWatching)
}

/** Offers a few choices from the bottom. Resolves with the index of the chosen one, or undefined. */
export async function showActionSheet(choices: string[]): Promise<number | undefined> {
  const vant = await takeBackKey(controls(), () => {})
  return vant ? vant.chooseAction(choices, teleport) : void reportMissingFile()
}
