import { webPage } from '@/app/links'
import { phonePlugin, fireAndForget } from '@/platform/native'
import { firstPage, navigateTo } from '@/platform/pages'
import { readStorage } from '@/platform/storage'
import { system } from '@/platform/system'

interface PushPlugin {
  /** Starts the service on Android. */
  initPush(): Promise<void>
  /** Asks an iPhone's user whether notifications may show. */
  requestPermission(): Promise<void>
  setAlias(options: { alias: string }): Promise<void>
  deleteAlias(): Promise<void>
  addTags(options: { tags: string[] }): Promise<void>
  cleanTags(): Promise<void>
  addListener(event: 'notificationOpened', listener: (event: { payload: unknown }) => void): Promise<unknown>
}

const plugin = phonePlugin<PushPlugin>('JY-JPushThird')

let listening = false

/** Called at every launch, and when the user switches notifications on. */
export function startPush() {
  fireAndForget(system.platform === 'android' ? plugin.initPush() : plugin.requestPermission())
  if (listening) return
  listening = true
  fireAndForget(plugin.addListener('notificationOpened', ({ payload }) => void openNotification(payload)))
}

interface Notification {
  type?: number | string
  path?: string
  title?: string
}

/** Android hands the notification over as a JSON text around the app's own record, an iPhone as that record. */
function readNotification(payload: unknown): Notification {
  if (typeof payload === 'string') {
    const { n_extras, n_title } = JSON.parse(payload)
    return { ...n_extras, title: n_title }
  }
  const record = payload as Notification & { aps?: { alert?: { title?: string } } }
  return { ...record, title: record.aps?.alert?.title }
}

const PAGE = 1
const WEB_PAGE = 2

/** The user tapped a notification. One that does not say what to open only brings the app to the front. */
export async function openNotification(payload: unknown) {
  await firstPage
  try {
    const { type, path, title } = readNotification(payload)
    if (!path) return
    if (Number(type) === PAGE) navigateTo(path)
    if (Number(type) === WEB_PAGE) navigateTo(webPage(path, title))
  } catch (reason) {
    if (import.meta.env.DEV) console.warn('unreadable notification', payload, reason)
  }
}

/** The service needs this many ms between removing the old alias and setting a new one. */
const ALIAS_AFTER = 500
/** Counts alias changes, so that an older call that still runs can't undo a newer one. */
let asked = 0

/** Lets the server reach this phone by the user's id, unless the user has switched notifications off. */
export function setPushAlias(alias: string | number | null | undefined) {
  const mine = ++asked
  const stands = () => mine === asked && readStorage('push_status') !== false
  setTimeout(() => {
    if (!stands()) return
    fireAndForget(
      plugin
        .deleteAlias()
        .then(() => (stands() ? plugin.setAlias({ alias: String(alias || 'sandbox') }) : undefined)),
    )
  }, ALIAS_AFTER)
}

export function deletePushAlias() {
  asked++
  fireAndForget(plugin.deleteAlias())
}

/** Kept for pushes to a group of users, whose phones carry its tag. */
export const setPushTag = (tag: string) =>
  void setTimeout(() => fireAndForget(plugin.addTags({ tags: [tag] })), ALIAS_AFTER)
/** Kept for the same: takes the phone out of all groups. */
export const cleanJPushTags = () => fireAndForget(plugin.cleanTags())
