import { fireAndForget } from '@/platform/native'
import { readStorage } from '@/platform/storage'
import { pushPlugin } from './push'

/** An alias or a tag is sent this many ms after it was asked for. */
const ALIAS_AFTER = 500
/** After this many ms without a response, the service takes the next change. */
const LONGEST_CHANGE = 20_000
/** Counts alias changes, so that an older call that still runs can't undo a newer one. */
let asked = 0
let lastChange: Promise<unknown> = Promise.resolve()

/** The service refuses to change the alias while another change runs, so each waits for the one before. */
function changeAlias(change: () => Promise<unknown> | undefined) {
  const changed = lastChange.then(() =>
    Promise.race([change(), new Promise((resolve) => setTimeout(resolve, LONGEST_CHANGE))]),
  )
  fireAndForget(changed)
  lastChange = changed.catch(() => undefined)
}

/** Lets the server reach this phone by the user's id, unless the user has switched notifications off. */
export function setPushAlias(alias: string | number | null | undefined) {
  const mine = ++asked
  const stands = () => mine === asked && readStorage('push_status') !== false
  setTimeout(() => {
    if (!stands()) return
    changeAlias(() => pushPlugin.deleteJYJPushAlias())
    changeAlias(() =>
      stands() ? pushPlugin.setJYJPushAlias({ userAlias: String(alias || 'sandbox') }) : undefined,
    )
  }, ALIAS_AFTER)
}

export function deletePushAlias() {
  asked++
  changeAlias(() => pushPlugin.deleteJYJPushAlias())
}

/** Kept for pushes to a group of users, whose phones carry its tag. */
export const setPushTag = (tag: string) =>
  void setTimeout(() => fireAndForget(pushPlugin.addJYJPushTags({ userTag: tag })), ALIAS_AFTER)
/** Kept for the same: takes the phone out of all groups. */
export const cleanJPushTags = () => fireAndForget(pushPlugin.cleanJYJPushTags())
