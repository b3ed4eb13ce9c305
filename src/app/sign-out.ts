import { senLogout } from '@/analytics/track'
import { logout } from '@/api/account'
import { asksForLogin, withWords, wordsOf, type ReportedError } from '@/api/errors'
import { unwrap } from '@/api/request'
import { manifest } from '@/config/manifest'
import { confirmStep } from '@/platform/dialogs'
import { reLaunch } from '@/platform/pages'
import { updateData } from '@/store/store'
import { saveToken, saveUser } from '@/store/user'
import { deletePushAlias } from './push-alias'
import { endSession, signInCount } from './session'

/** The call was refused with HTTP 401, whose body may say anything. */
const isUnauthorized = ({ cause }: ReportedError) =>
  (cause as { statusCode?: number } | undefined)?.statusCode === 401

/**
 * Asks for confirmation, signs the user out and restarts the app. If the request fails, it rejects and nothing changes.
 * `isLogin` is the value of the store's flag afterwards.
 */
export async function signOut({ isLogin = true } = {}) {
  const isSure = await confirmStep('确定退出登录吗？')
  if (!isSure) return

  const before = signInCount()
  const guest = await withWords(() => unwrap(logout())).catch((error: ReportedError) => {
    // An earlier attempt has ended the session, but its response was lost. Or a gateway before the server no longer knows
    // the token: it then refuses every call, this one too, and only a new sign-in helps.
    if (!asksForLogin(error) && !isUnauthorized(error)) throw error
    wordsOf(error)
    return undefined
  })
  // The next user may be signed in by the time of a late response.
  if (before !== signInCount()) return
  // The session ends even when the response holds no guest record. This also clears the cart badge.
  endSession()
  senLogout()
  saveUser(guest)
  if (guest?.thirdSession) saveToken(guest.thirdSession)
  updateData({ isSession: true, isLogin })
  deletePushAlias()
  reLaunch(`/${manifest.entryPage}`)
}
