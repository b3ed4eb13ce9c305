import { webPage } from '@/app/links'
import { phonePlugin, fireAndForget } from '@/platform/native'
import { firstPage, navigateTo } from '@/platform/pages'
import { system } from '@/platform/system'

interface PushPlugin {
  /** Starts the service on Android. */
  android_init(): Promise<unknown>
  /** Asks an iPhone's user whether notifications may show. */
  ios_requestNotificationAuthorization(): Promise<unknown>
  setJYJPushAlias(options: { userAlias: string }): Promise<unknown>
  deleteJYJPushAlias(): Promise<unknown>
  addJYJPushTags(options: { userTag: string }): Promise<unknown>
  cleanJYJPushTags(): Promise<unknown>
  addListener(event: 'notificationOpened', listener: (event: { payload: unknown }) => void): Promise<unknown>
}

export const pushPlugin = phonePlugin<PushPlugin>('JY-JPushThird')

let listening = false

/** Called at every launch, and when the user switches notifications on. */
export function startPush() {
  fireAndForget(
    system.platform === 'android'
      ? pushPlugin.android_init()
      : pushPlugin.ios_requestNotificationAuthorization(),
  )
  if (listening) return
  listening = true
  fireAndForget(pushPlugin.addListener('notificationOpened', ({ payload }) => void openNotification(payload)))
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
