import { onMounted, onScopeDispose, toValue, type MaybeRefOrGetter } from 'vue'
import { attempt } from '@/api/errors'
import { initPage, isLogin } from '@/app/session'
import { onLoad, onShow } from '@/platform/pages'
import { addReader } from '@/store/steps'
import type { Target } from '@/store/targets'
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
   * What the records show: `targets.order(9301)` for one record, `targets.order.all` for a list. They are read again
   * whenever a step on that got its response.
   */
  about?: MaybeRefOrGetter<Target>
}

/** The load that a page has just begun because it shows. It lasts for the moment in which other reasons to load come up. */
type JustBegun = () => Promise<unknown> | undefined

/**
 * Reads records again when a step that concerns them got its response: all that are out of date at once. A covered page
 * does so when it shows again. What `scheduleLoad` loads then anyway is handed over as `begun`, and needs no second reading.
 */
export function readAfterSteps(
  about: MaybeRefOrGetter<Target>[] | MaybeRefOrGetter<Target>,
  read: (targets: Target[], begun?: Promise<unknown>) => Promise<unknown>,
  justBegun: JustBegun = () => undefined,
) {
  const { isOnTop } = useNavigation()
  const outdated = new Set<Target>()
  let reading: Promise<unknown> | undefined

  /** What changes at the same moment is read together, as the orders of one payment. */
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

/** Runs a list's or a loader's own loads, each after `initPage`. The result is for `readAfterSteps`. */
export function scheduleLoad(
  load: () => unknown,
  { loadOn = 'open', memberOnly, signedInOnly }: LoadOptions,
): JustBegun {
  let begun: Promise<unknown> | undefined
  if (loadOn === 'demand') return () => undefined

  async function run() {
    await attempt(initPage())
    if (signedInOnly && !isUserLogin()) return backLoginPage()
    if (!memberOnly || isLogin(memberOnly === 'at once')) await load()
  }

  let hasStarted = false
  function start() {
    hasStarted = true
    begun = run()
    setTimeout(() => (begun = undefined))
  }

  if (loadOn === 'show') onShow(start)
  else onLoad(start)
  // A component inside the page is created after the page's first hooks have run.
  onMounted(() => hasStarted || start())
  return () => begun
}

interface SignInOptions extends Pick<LoadOptions, 'memberOnly'> {
  /** Also whenever the page comes back. */
  onEveryShow?: boolean
}

/** For a page that loads nothing: guests are sent to sign in. Lists and loaders have options for this. */
export const requireSignIn = ({ memberOnly, onEveryShow }: SignInOptions = {}) =>
  scheduleLoad(() => {}, { loadOn: onEveryShow ? 'show' : 'open', signedInOnly: !memberOnly, memberOnly })
