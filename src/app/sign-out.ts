import { logout } from '@/api/account'
import { asksForLogin } from '@/api/errors'
import { unwrap } from '@/api/request'
import { manifest } from '@/config/manifest'
import { confirmStep } from '@/platform/dialogs'
import { reLaunch } from '@/platform/pages'
import { updateData } from '@/store/store'
import { saveToken, saveUser } from '@/store/user'
import { deletePushAlias } from './push'
import { endSession, signInCount } from './session'

/**
 * Asks for confirmation, signs the user out and restarts the app. If the request fails, it rejects and nothing changes.
 * `isLogin` is the value of the store's flag afterwards.
 */
export async function signOut({ isLogin = true } = {}) {
  const isSure = await confirmStep('确定退出登录吗？')
  if (!isSure) return

  const before = signInCount()
  const guest = await unwrap(logout()).catch((error: unknown) => {
    // An earlier attempt has ended the session, but its response was lost.
    if (!asksForLogin(error)) throw error
    return undefined
  })
  // The next user may be signed in by the time of a late response.
  if (before !== signInCount()) return
  // The session ends even when the response holds no guest record. This also clears the cart badge.
  endSession()
  saveUser(guest)
  if (guest?.thirdSession) saveToken(guest.thirdSession)
  updateData({ isSession: true, isLogin })
  deletePushAlias()
  reLaunch(`/${manifest.entryPage}`)
}
