import { senTrack } from '@/analytics/track'
import { setPushAlias } from '@/app/push'
import { startSession } from '@/app/session'
import { manifest } from '@/config/manifest'
import { reLaunch } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import type { UserInfo } from '@/store/user'

/** Through which campaign or shop a new customer came; kept until he has signed in or registered with it. */
export const heldChannel = () => readStorage<string>('newUser') || undefined
export const dropHeldChannel = () => removeStorage('newUser')

const OWN_CHANNEL = 'QINGHE'

/** The channel that signing in by code registers a new customer under; the most particular one counts. */
export const channelOf = (fromChannel?: string) =>
  heldChannel() || globalData.sf || readStorage<string>('cabinetGroup') || fromChannel || OWN_CHANNEL

export const ADDRESS_FORM = '/pages/user/user-address/form/index'

const goHome = () => reLaunch(`/${manifest.entryPage}`)

export type SignInWay = '验证码' | '密码登录' | 'app一键登录'

/**
 * Every way of signing in ends here: starts the session and opens the page that asked for it. A response without a
 * user does nothing.
 */
export function completeSignIn(user: UserInfo | null, way: SignInWay, returnTo?: string) {
  if (!user?.thirdSession) return
  startSession(user)
  setPushAlias(user.id)
  if (Number(user.erpCid) > 0) {
    senTrack('RegisterLoginSucceed', { login_method: way, is_register: false })
  }
  // Where the URL names no page of the app, he starts at home.
  if (!returnTo || !reLaunch(returnTo)) goHome()
}
