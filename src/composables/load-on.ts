import { onMounted, onScopeDispose, toValue, type MaybeRefOrGetter } from 'vue'
import { attempt } from '@/api/errors'
import { initPage, isLogin } from '@/app/session'
import { onLoad, onShow } from '@/platform/pages'
import { addReader, type Target } from '@/store/steps'
import { backLoginPage, isUserLogin } from '@/utils/login'
import { useNavigation } from './navigation'

export interface LoadOptions {
  /** `open` (the default) loads once, `show` also whenever the page comes back, `demand` only when you say so. */
  loadOn?: 'open' | 'show' | 'demand'
  /**
   * Anyone but a member is sent to sign in, and no request goes out. A signed-in user without a member id is first told
   * why, unless it happens `at once`.
   */
  memberOnly?: boolean | 'at once'
  /** The same, but a signed-in user without a member id passes. */
  signedInOnly?: boolean
  /**
   * What the records show, by the name that steps on it use: "order 9301" for one record, "order" for a list. They are
   * read again whenever such a step got its response.
   */
  about?: MaybeRefOrGetter<Target>
}

/** Reads records again when a step that concerns them got its response. A covered page does so when it shows again. */
export function readAfterSteps(about: MaybeRefOrGetter<Target>, read: (target: Target) => Promise<unknown>) {
  const { isOnTop } = useNavigation()
  const outdated = new Set<Target>()

  const stop = addReader({
    about: () => toValue(about),
    read: (target) => (isOnTop() ? read(target) : outdated.add(target)),
  })
  onScopeDispose(stop)
  onShow(() => {
    outdated.forEach((target) => void read(target))
    outdated.clear()
  })
}

/** Runs a list's or a loader's own loads, each after `initPage`. */
export function scheduleLoad(
  load: () => unknown,
  { loadOn = 'open', memberOnly, signedInOnly }: LoadOptions,
) {
  if (loadOn === 'demand') return
  let hasStarted = false

  async function start() {
    hasStarted = true
    await attempt(initPage())
    if (signedInOnly && !isUserLogin()) return backLoginPage()
    if (!memberOnly || isLogin(memberOnly === 'at once')) await load()
  }

  if (loadOn === 'show') onShow(start)
  else onLoad(start)
  // A component inside the page is created after the page's first hooks have run.
  onMounted(() => hasStarted || start())
}

interface SignInOptions extends Pick<LoadOptions, 'memberOnly'> {
  /** Also whenever the page comes back. */
  onEveryShow?: boolean
}

/** For a page that loads nothing: guests are sent to sign in. Lists and loaders have options for this. */
export const requireSignIn = ({ memberOnly, onEveryShow }: SignInOptions = {}) =>
  scheduleLoad(() => {}, { loadOn: onEveryShow ? 'show' : 'open', signedInOnly: !memberOnly, memberOnly })
