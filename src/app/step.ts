import { computed, ref } from 'vue'
import { asksForLogin, isRefusal, isReported } from '@/api/errors'
import { showToast, tell, whileAwaited } from '@/platform/dialogs'
import { refreshShown } from '@/platform/pages'
import {
  forgetStep,
  isRunning,
  isShown,
  noteSent,
  runStep,
  sentStep,
  whenIdle,
  type Target,
} from '@/store/steps'
import { getUserInfo, type UserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { offerToCheck } from './unconfirmed'

export interface Step<Values extends unknown[], Result, Note> {
  /** What it is done to. While a step is on its way there, no other one begins. */
  on: Target | ((...values: Values) => Target)
  send: (...values: Values) => Promise<Result>
  /** What follows success, whether the response says so or `find`. Not called once the component is gone. */
  done?: (result: Result) => unknown
  /** Tells of the success whoever has gone elsewhere meanwhile. */
  said: string | ((result: Result) => string)
  /** He has to act on it, as on a door that has opened: it is said in a dialog. */
  isUrgent?: boolean

  /*
   * How the outcome is found out when the response is missing. With none of these, the record does that: whatever shows
   * the target says so by its option `about`, and reads it again.
   */

  /**
   * Asks the server whether the step has happened: its result, or undefined if it has not. `sentAt` is the time by the
   * phone's clock. `isRefused`: the server has just refused it, so that only an earlier one can have happened.
   */
  find?: (note: Note, sentAt: number, isRefused: boolean) => Promise<Result | undefined>
  /** What `find` recognises the effect by. It is stored with the step, because the page may be gone by then. */
  note?: (...values: Values) => Note
  /**
   * What the step has made still waits for something, such as its payment. A page that opens anew goes on with it, and
   * makes no second one.
   */
  isUnfinished?: (result: Result) => boolean
  /** Where the server has no answer: what may have happened, and the page where the user can see it, if there is one. */
  look?: { content: string; url?: string; label?: string }
  /** With `look`: what follows a refusal, unless an earlier attempt may have counted. */
  refused?: () => unknown
  /**
   * With `find`: it costs nothing, and nothing can have changed that the user has agreed to. A tap that finds out that
   * the last one has not happened sends it again at once.
   */
  isFree?: boolean
}

/** Present when the step has happened. */
type Outcome<Result> = { result: Result } | undefined

/** Where the step was begun, as far as it matters to whoever hears of its outcome. */
interface Place {
  isOnTop: () => boolean
  isGone: () => boolean
}

/** By the time of a late response somebody else may have signed in, and it is none of his business. */
function isAnother(user: UserInfo['id']) {
  const current = getUserInfo()?.id
  return Boolean(user && current) && String(user) !== String(current)
}

const EVERYWHERE: Place = { isOnTop: () => true, isGone: () => false }

/** What `useStep` does, for a step that belongs to no page, such as a designer's link. */
export function createStep<Values extends unknown[], Result, Note = undefined>(
  step: Step<Values, Result, Note>,
  { isOnTop, isGone } = EVERYWHERE,
) {
  const { on, send, done, said, isUrgent, find, note, isUnfinished, look, refused, isFree } = step
  const only = typeof on === 'string' ? on : undefined
  const targetOf = (values: Values) => (typeof on === 'string' ? on : on(...values))
  /** Targets of a `look` whose response got lost: a refusal may only mean that the first attempt has counted. */
  const doubtful = new Set<Target>()

  async function take(target: Target, values: Values): Promise<Outcome<Result>> {
    noteSent(target, { resolver: find || look ? 'step' : 'record', note: note?.(...values) })
    try {
      const result = await send(...values)
      if (find || look ? !isUnfinished?.(result) : !isShown(target)) forgetStep(target)
      return { result }
    } catch (error) {
      if (!isReported(error)) throw error
      const isRefused = look && isRefusal(error) && !doubtful.has(target)
      // Whoever must sign in first has changed nothing.
      if (!isRefused && !asksForLogin(error)) return findOut(target, sentStep(target), isRefusal(error))
      forgetStep(target)
      if (!asksForLogin(error)) refused?.()
    }
  }

  /** What has become of a step that was sent earlier, maybe by a page that is gone. */
  async function findOut(
    target: Target,
    sent = sentStep(target),
    isRefused = false,
  ): Promise<Outcome<Result>> {
    // Its user has signed out meanwhile.
    if (!sent) return
    if (sent.resolver === 'payment') return void showToast('支付结果确认中')
    if (look) {
      doubtful.add(target)
      forgetStep(target)
      return void offerToCheck(look.content, look.url, look)
    }
    // Whatever shows the record reads it again now. Where nothing does, nothing can be out of date.
    if (!find || sent.resolver === 'record') return void (isShown(target) || forgetStep(target))
    try {
      const result = await find(sent.note as Note, sent.at, isRefused)
      if (result === undefined || !isUnfinished?.(result)) forgetStep(target)
      return result === undefined ? undefined : { result }
    } catch (error) {
      if (!isReported(error)) throw error
    }
  }

  const follow = (outcome: Outcome<Result>, user: UserInfo['id']) => {
    if (!outcome || isAnother(user)) return
    const isElsewhere = isGone() || !isOnTop()
    const followed = isGone() ? undefined : done?.(outcome.result)
    if (isElsewhere) {
      // Said last: a toast of `done` would not say what it is about.
      const words = typeof said === 'string' ? said : said(outcome.result)
      void (isUrgent ? tell(words) : showToast(words, { icon: 'success' }))
      refreshShown()
    }
    return followed
  }

  const own = ref(0)
  const run = async (target: Target, request: () => Promise<Outcome<Result>>) => {
    own.value++
    const user = getUserInfo()?.id
    await runStep(
      target,
      () => whileAwaited(request),
      (outcome) => follow(outcome, user),
    ).finally(() => own.value--)
  }

  async function submit(...values: Values) {
    const target = targetOf(values)
    if (isRunning(target)) return
    await run(target, () => (sentStep(target) ? askAgain(target, values) : take(target, values)))
  }

  /** A tap that finds out sends nothing, unless it is free: the price or the places may have changed since. */
  async function askAgain(target: Target, values: Values) {
    const outcome = await findOut(target)
    if (!find || outcome || sentStep(target)) return outcome
    if (isFree) return take(target, values)
    void showToast('刚才的操作没有成功，请重试')
  }

  /** Finds out what has become of a step that was sent earlier, if nobody knows. It sends nothing. */
  async function resume(earlier = only && sentStep(only)) {
    if (!only || !find || !earlier || earlier.resolver !== 'step') return
    await whenIdle(only)
    if (!isGone() && isUserLogin()) await run(only, () => findOut(only, earlier))
  }

  return {
    /** The step runs, on this page or on another. */
    busy: computed(() => own.value > 0 || (only !== undefined && isRunning(only))),
    /** Nobody knows what came of the last one: `submit` finds that out before it sends another. */
    unclear: computed(() => only !== undefined && !isRunning(only) && sentStep(only) !== undefined),
    /** For a list: whether a step runs on what these values name. */
    isBusy: (...values: Values) => isRunning(targetOf(values)),
    submit,
    resume,
  }
}
