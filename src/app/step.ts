import { promiseTimeout } from '@vueuse/core'
import { computed, ref } from 'vue'
import { asksForLogin, attempt, isRefusal, isReported } from '@/api/errors'
import { showToast, tell, whileAwaited } from '@/platform/dialogs'
import { refreshShown } from '@/platform/pages'
import {
  forgetStep,
  isShown,
  leaveUnpaid,
  noteSent,
  runStep,
  sentStep,
  stepState,
  whenOver,
  type Resolver,
  type SentStep,
} from '@/store/steps'
import type { Target } from '@/store/targets'
import { getUserInfo, isAnother, type UserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import type { Sent, Step, Unwrapped } from './step-forms'
import { CONFIRMING, offerToCheck } from './unconfirmed'

/*
 * How a step goes. It is noted, then sent, and its response ends it:
 *
 *   success      `done` follows, or `said` tells the user where he is by then
 *   refusal      it stands, unless an earlier attempt may have counted: then the server is asked
 *   no response  the server is asked twice, or the record read, or the user sent to look
 *
 * What has come to nothing may still arrive late. The next tap therefore asks for it before it sends anything.
 */

/** Present when the step has happened. */
type Outcome<Result> = { result: Result } | undefined

/**
 * An attempt that has come to nothing as far as the server knows. It may still arrive: the next one is compared with what
 * there was before the first, and its refusal may only mean that an earlier one has counted.
 */
interface Attempt extends SentStep {
  /** The server has refused it, so that it hardly arrives. Otherwise its response got lost. */
  wasRefused?: boolean
}

/** What the server says of a step whose response is missing. */
type Answer<Result> = { result: Result } | 'nothing' | 'no answer'

/** Where the step was begun, as far as it matters to whoever hears of its outcome. */
interface Place {
  isOnTop: () => boolean
  isGone: () => boolean
  /** The user still sees the button that he has tapped. */
  isWanted: () => boolean
}

/** How long a step waits for what it can go on without, as what it reads `before`. */
const READ_AHEAD = 1500
/** The server may still be at work on a step whose response got lost: after this long it is asked once more. */
const LATE = 3000

/** Undefined when it takes longer. */
const inTime = <Value>(reading: Promise<Value>) => Promise.race([reading, promiseTimeout(READ_AHEAD)])

const EVERYWHERE: Place = { isOnTop: () => true, isGone: () => false, isWanted: () => true }

/** What `useStep` does, for a step that belongs to no page, such as a designer's link. */
export function createStep<Values extends unknown[], Result, Note = undefined, Before = undefined>(
  step: Step<Values, Result, Note, Before> & Unwrapped<Result>,
  { isOnTop, isGone, isWanted } = EVERYWHERE,
) {
  const { on, send, done, failed, said, isUrgent, note, before, find, made, isUnique, look, isFree } =
    step as Step<Values, Result, Note, Before>
  const targetOf = (values: Values) => (typeof on === 'string' ? on : on(...values))
  /** Its target, if that is always the same one. */
  const only = typeof on === 'string' ? on : undefined
  const resolver: Resolver = find || look ? 'step' : 'record'
  const attempts = new Map<Target, Attempt>()

  /* A tap */

  async function submit(...values: Values) {
    const target = targetOf(values)
    const state = stepState(target)
    if (state === 'confirming') return void showToast(CONFIRMING)
    if (state === 'pending') return
    await run(target, () => (state === 'unclear' ? askAgain(target, values) : takeAgain(target, values)))
  }

  /** An earlier attempt may have arrived late. */
  async function takeAgain(target: Target, values: Values) {
    const earlier = attempts.get(target)
    if (!earlier || !canAsk(earlier)) return take(target, values)
    const answer = await askAbout(earlier)
    if (typeof answer === 'object') return succeed(target, answer.result)
    return isWanted() ? take(target, values) : undefined
  }

  async function take(target: Target, values: Values): Promise<Outcome<Result>> {
    const earlier = attempts.get(target)
    const known = earlier?.before ?? (before && (await inTime(attempt(before(...values)))))
    // Whoever has turned away meanwhile has not begun yet.
    if (before && !step.isAutomatic && !isWanted()) return
    noteSent(target, { resolver, note: note?.(...values), before: known })
    try {
      const result = await send(...values)
      // Its user has signed out meanwhile: nothing is stored for the next one.
      return sentStep(target) ? succeed(target, result) : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      // Whoever must sign in first has changed nothing.
      if (asksForLogin(error)) return void forgetStep(target)
      return isRefusal(error) ? takeRefusal(target, earlier) : findLost(target)
    }
  }

  /** A tap that finds out sends nothing, unless it is free: the price or the places may have changed since. */
  async function askAgain(target: Target, values: Values) {
    const sent = sentStep(target)
    // Whatever shows the record reads it again now.
    if (resolver === 'record' || sent?.resolver !== 'step')
      return void (isShown(target) || forgetStep(target))
    if (!canAsk(sent)) return sendToLook(target, sent)
    const answer = await askTwice(sent)
    if (answer !== 'nothing') return conclude(target, sent, answer)
    if (isFree) return take(target, values)
    await fail(target, sent)
    void showToast('刚才的操作没有成功，请重试')
  }

  /* How it ends */

  function succeed(target: Target, result: Result): Outcome<Result> {
    attempts.delete(target)
    const unpaid = made?.(result) ?? []
    if (unpaid.length) noteSent(target, { ...sentStep(target), resolver, made: unpaid })
    else forgetUnlessRead(target)
    return { result }
  }

  async function fail(target: Target, sent?: Attempt) {
    forgetUnlessRead(target)
    if (sent) attempts.set(target, sent)
    await failed?.()
  }

  /** What is on screen about the record is out of date until it has been read again, which then ends the step. */
  const forgetUnlessRead = (target: Target) =>
    (resolver === 'record' && isShown(target)) || forgetStep(target)

  /** A refusal stands, unless something else may have been sent that counts. */
  async function takeRefusal(target: Target, earlier?: Attempt): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    const lost = earlier?.wasRefused ? undefined : earlier
    if (sent && lost && look && !canAsk(lost)) return sendToLook(target, sent)
    // A browser repeats a request by itself when the connection breaks, and hears of the repetition only.
    const isComparable = sent?.before !== undefined
    if (!sent || !canAsk(sent) || !(lost || isComparable)) return void (await fail(target))
    const refused = { ...sent, wasRefused: !lost }
    const answer = await askAbout(refused)
    if (typeof answer === 'object') return succeed(target, answer.result)
    // Nobody can say whether the earlier attempt has counted.
    if (answer === 'no answer' && lost) return undefined
    return void (await fail(target, refused))
  }

  /** No response came. */
  async function findLost(target: Target): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    // Its user has signed out meanwhile.
    if (!sent) return
    if (resolver === 'step') return findOut(target, sent)
    // Whatever shows the record reads it again after this.
    await promiseTimeout(LATE)
  }

  const findOut = async (target: Target, sent: SentStep) =>
    canAsk(sent) ? conclude(target, sent, await askTwice(sent)) : sendToLook(target, sent)

  async function conclude(target: Target, sent: SentStep, answer: Answer<Result>): Promise<Outcome<Result>> {
    if (typeof answer === 'object') return succeed(target, answer.result)
    if (answer === 'nothing') await fail(target, sent)
    return undefined
  }

  /** Until he has read it, the step stays noted: a page that is being reloaded loses its responses, and its dialogs. */
  function sendToLook(target: Target, sent: SentStep) {
    attempts.set(target, sent)
    void offerToCheck(look!.content, look!.url, look).then(() => forgetStep(target))
    return undefined
  }

  /* Asking the server */

  /** What is new can't be told where nobody knows what there was before. What it has made is known by its id. */
  const canAsk = (sent: SentStep) => find && (!before || sent.before !== undefined || sent.made !== undefined)

  async function ask(sent: SentStep): Promise<Answer<Result>> {
    try {
      const result = await find!(sent as Sent<Note, Before>)
      return result === undefined ? 'nothing' : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      return 'no answer'
    }
  }

  async function askTwice(sent: SentStep) {
    const answer = await ask(sent)
    if (answer !== 'nothing') return answer
    await promiseTimeout(LATE)
    return ask(sent)
  }

  /** The next attempt need not wait for what has most likely come to nothing. */
  const askAbout = (earlier: Attempt) => (earlier.wasRefused ? inTime(ask(earlier)) : ask(earlier))

  /* The page that it belongs to */

  /** What runs now, and how often anything has run. */
  const running = ref(0)
  let runs = 0

  async function run(target: Target, request: () => Promise<Outcome<Result>>) {
    running.value++
    runs++
    const user = getUserInfo()?.id
    await runStep(
      target,
      () => whileAwaited(request),
      (outcome) => follow(outcome, user),
    ).finally(() => running.value--)
    if (isGone()) leave(target)
  }

  function follow(outcome: Outcome<Result>, user: UserInfo['id']) {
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

  const leave = (target: Target) => isUnique || leaveUnpaid(target)

  /**
   * Finds out what has become of a step that was sent earlier, if nobody knows. It sends nothing. `isReady`: the page may
   * ask the server.
   */
  async function resume(isReady?: Promise<unknown>) {
    const earlier = only && sentStep(only)
    if (!only || !find || !earlier || running.value) return
    const runsBefore = runs
    await isReady
    await whenOver(only, 'pending', 'confirming')
    // A tap was faster, and has found out.
    if (runs !== runsBefore) return
    // Another page may just have ended it: this one goes on with what has come of that. What was paid is over, though, and
    // `payments.ts` has told the user.
    const sent = sentStep(only) ?? (earlier.made ? undefined : earlier)
    if (sent?.resolver !== 'step' || isGone() || !isUserLogin()) return
    await run(only, () => findOut(only, sent))
  }

  return {
    /** The step runs, on this page or on another. */
    busy: computed(() => running.value > 0 || (only !== undefined && stepState(only) === 'pending')),
    /** Nobody knows what came of the last one: `submit` finds that out before it sends another. */
    unclear: computed(() => only !== undefined && ['unclear', 'confirming'].includes(stepState(only))),
    /** For a list: whether a step runs on what these values name. */
    isBusy: (...values: Values) => stepState(targetOf(values)) === 'pending',
    submit,
    /** For what opens again without being created anew, such as a sheet. */
    resume,
    /** Call it when the user has been led to what is still to be paid, or has left. */
    leave: () => only && stepState(only) !== 'pending' && leave(only),
  }
}
