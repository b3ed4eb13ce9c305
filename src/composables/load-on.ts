import { onMounted, onScopeDispose, toValue, type MaybeRefOrGetter } from 'vue'
import { attempt } from '@/api/errors'
import { backLoginPage } from '@/app/login-page'
import { initPage, isLogin } from '@/app/session'
import { onLoad, onShow } from '@/platform/pages'
import { addReader } from '@/store/steps'
import type { Target } from '@/store/targets'
import { isUserLogin } from '@/utils/login'
import { useNavigation } from './navigation'

export interface LoadOptions {
  /** `open` (the default) loads once, `show` also whenever the page shows again, `demand` only by `reload`. */
  loadOn?: 'open' | 'show' | 'demand'
  /**
   * Guests are sent to sign in, and nothing is loaded. The same goes for a signed-in user without a member id, who is
   * first told why, except with `at once`.
   */
  memberOnly?: boolean | 'at once'
  /** As `memberOnly`, but a signed-in user without a member id passes. */
  signedInOnly?: boolean
  /**
   * What the loaded records are: `targets.order(9301)` for one record, `targets.order.all` for a list. After a step on
   * them they are loaded again.
   */
  about?: MaybeRefOrGetter<Target>
}

/** Returns the load that has just started because the page shows; undefined once all `onShow` hooks have run. */
type JustBegun = () => Promise<unknown> | undefined

/**
 * Loads records again after a step that concerns them. On a covered page this waits until it shows again. If
 * `scheduleLoad` loads them then anyway, that load is passed as `begun`, so that they are not loaded twice.
 */
export function readAfterSteps(
  about: MaybeRefOrGetter<Target>[] | MaybeRefOrGetter<Target>,
  read: (targets: Target[], begun?: Promise<unknown>) => Promise<unknown>,
  justBegun: JustBegun = () => undefined,
) {
  const { isOnTop } = useNavigation()
  const outdated = new Set<Target>()
  let reading: Promise<unknown> | undefined

  /** Changes that come at the same moment, such as all orders of one payment, lead to one load. */
  const readOutdated = () =>
    (reading ??= Promise.resolve().then(() => {
      reading = undefined
      const targets = [...outdated]
      outdated.clear()
      return read(targets, justBegun())
    }))

  for (const one of Array.isArray(about) ? about : [about]) {
    const stop = addReader({
      about: () => toValue(one),
      read(target) {
        outdated.add(target)
        return isOnTop() ? readOutdated() : undefined
      },
    })
    onScopeDispose(stop)
  }
  onShow(() => void (outdated.size && readOutdated()))
}

/**
 * Loads when the options say so, each time after `initPage`. `isAppReturn` is as for `onShow`. Pass the result to
 * `readAfterSteps`.
 */
export function scheduleLoad(
  load: (isAppReturn: boolean) => unknown,
  { loadOn = 'open', memberOnly, signedInOnly }: LoadOptions,
): JustBegun {
  let begun: Promise<unknown> | undefined
  if (loadOn === 'demand') return () => undefined

  async function run(isAppReturn: boolean) {
    await attempt(initPage())
    if (signedInOnly && !isUserLogin()) return backLoginPage()
    if (!memberOnly || isLogin(memberOnly === 'at once')) await load(isAppReturn)
  }

  let hasStarted = false
  function start(isAppReturn = false) {
    hasStarted = true
    begun = run(isAppReturn)
    setTimeout(() => (begun = undefined))
  }

  if (loadOn === 'show') onShow(start)
  else onLoad(() => start())
  // For a component that was created after the page's first hooks have run.
  onMounted(() => hasStarted || start())
  return () => begun
}

/** For a list that starts anew whenever its page shows. When only the app returns, it keeps its length and what is ticked. */
export const startAnew =
  (list: { restart: () => unknown; reread: () => unknown }) => (isAppReturn: boolean) =>
    isAppReturn ? list.reread() : list.restart()

interface SignInOptions extends Pick<LoadOptions, 'memberOnly'> {
  /** Check again whenever the page shows. */
  onEveryShow?: boolean
}

/** For a page that loads nothing: guests are sent to sign in. Lists and loaders have options for this. */
export const requireSignIn = ({ memberOnly, onEveryShow }: SignInOptions = {}) =>
  scheduleLoad(() => {}, { loadOn: onEveryShow ? 'show' : 'open', signedInOnly: !memberOnly, memberOnly })
