import { promiseTimeout } from '@vueuse/core'
import { computed, ref } from 'vue'
import {
  asksForLogin,
  attempt,
  isRefusal,
  isReported,
  type ReportedError,
  withoutWords,
  withWords,
  wordsOf,
} from '@/api/errors'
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
  updateStep,
  whenOver,
  type Resolver,
  type SentStep,
} from '@/store/steps'
import type { Target } from '@/store/targets'
import { getUserInfo, isAnother, type UserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { md5 } from '@/utils/md5'
import type { Sent, Step, Unwrapped } from './step-forms'
import { CONFIRMING, offerToCheck } from './unconfirmed'

/*
 * How a step goes. It is noted, then sent, and its response ends it:
 *
 *   success      `done` follows, or `said` tells the user wherever they are by then
 *   refusal      often means that the step has happened: a browser repeats a request by itself when its connection breaks,
 *                and hears of the repetition alone; or another phone was faster. So the server is asked where `find` can
 *                tell, and the refusal's words wait for that. Otherwise the refusal stands
 *   no response  the server is asked twice, or the record read, or the user sent to look
 *
 * Until the question has its answer the step stays noted, also over a restart, and the next tap only asks. What has come to
 * nothing may still arrive late: the tap after that asks once more before it sends anything.
 */

/** Present when the step has happened. */
type Outcome<Result> =
  | {
      result: Result
      /** The form has been changed since what counts was sent. */
      isCorrected?: boolean
    }
  | undefined

/**
 * An attempt that has come to nothing as far as the server knows. It may still arrive: the next one is compared with what
 * there was before the first, and its refusal may only mean that an earlier one has counted.
 */
interface Attempt extends SentStep {
  /** The server has refused it, so that it hardly arrives. Otherwise its response got lost. */
  wasRefused?: boolean
}

/** What the user has sent by a tap. By the time that it goes out, the form may hold something else. */
interface Tap<Values> {
  values: Values
  entered?: string
}

/** What the server says when it is asked for a step. "refused": it does not answer the question. */
type Answer<Result> = { result: Result } | 'nothing' | 'refused' | 'no answer'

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
/** Whoever was refused waits for the answer to a question this long. Then the next tap asks again. */
const PATIENCE = 10_000

/** Undefined when it takes longer. */
const within = <Value>(time: number, reading: Promise<Value>) => Promise.race([reading, promiseTimeout(time)])

const CORRECTED = '已按修改前的内容提交，之后的修改没有提交'

const EVERYWHERE: Place = { isOnTop: () => true, isGone: () => false, isWanted: () => true }

/** What `useStep` does, for a step that belongs to no page, such as a designer's link. */
export function createStep<Values extends unknown[], Result, Note = undefined, Before = undefined>(
  step: Step<Values, Result, Note, Before> & Unwrapped<Result>,
  { isOnTop, isGone, isWanted } = EVERYWHERE,
) {
  const {
    on,
    send,
    happened,
    done,
    failed,
    said,
    isUrgent,
    note,
    before,
    find,
    refusalStands,
    form,
    made,
    isUnique,
  } = step as Step<Values, Result, Note, Before>
  const { look, isFree } = step as Step<Values, Result, Note, Before>
  const targetOf = (values: Values) => (typeof on === 'string' ? on : on(...values))
  /** Its target, if that is always the same one. */
  const only = typeof on === 'string' ? on : undefined
  const resolver: Resolver = find || look ? 'step' : 'record'
  const attempts = new Map<Target, Attempt>()
  /** What the form holds. It is compared only, so its text is not stored. */
  const entered = () => form && md5(JSON.stringify(form()))

  /* A tap */

  async function submit(...values: Values) {
    const target = targetOf(values)
    const state = stepState(target)
    if (state === 'confirming') return void showToast(CONFIRMING)
    if (state === 'pending') return
    const tap = { values, entered: entered() }
    await run(target, () => (state === 'unclear' ? askAgain(target, tap) : takeAgain(target, tap)))
  }

  /** An earlier attempt may have arrived late. */
  async function takeAgain(target: Target, tap: Tap<Values>) {
    const earlier = attempts.get(target)
    if (!earlier || !canAsk(earlier)) return take(target, tap)
    const asking = ask(earlier, { isQuiet: true })
    // The next attempt need not wait for what has most likely come to nothing.
    const answer = await (earlier.wasRefused ? within(READ_AHEAD, asking) : asking)
    if (typeof answer === 'object') return succeed(target, answer.result, earlier)
    return isWanted() ? take(target, tap) : undefined
  }

  async function take(target: Target, { values, entered }: Tap<Values>): Promise<Outcome<Result>> {
    const earlier = attempts.get(target)
    const reading =
      earlier?.before === undefined && before ? attempt(withoutWords(() => before(...values))) : undefined
    const known = earlier?.before ?? (reading && (await within(READ_AHEAD, reading)))
    // Whoever has turned away meanwhile has not begun yet.
    if (before && !step.isAutomatic && !isWanted()) return
    const sent = noteSent(target, { resolver, note: note?.(...values), before: known, entered })
    // It was asked for first, so it serves also when it comes late.
    const isRead = known === undefined && reading?.then((late) => updateStep(target, { before: late }, sent))
    try {
      const result = await withWords(() => send(...values))
      // Its user has signed out meanwhile: nothing is stored for the next one.
      return sentStep(target) ? succeed(target, result, sent) : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      // Whoever must sign in first has changed nothing.
      if (asksForLogin(error)) return void forgetStep(target)
      const say = wordsOf(error as ReportedError)
      if (!isRefusal(error)) say()
      if (isRead) await within(PATIENCE, isRead)
      return isRefusal(error) ? takeRefusal(target, say, earlier) : findLost(target)
    }
  }

  /** A tap that finds out sends nothing, unless it is free: the price or the places may have changed since. */
  async function askAgain(target: Target, tap: Tap<Values>) {
    const sent = sentStep(target)
    if (resolver === 'record' || sent?.resolver !== 'step') {
      // Whatever shows the record reads it again now. Where nothing does, nobody can tell.
      return isShown(target) ? undefined : take(target, tap)
    }
    if (!canAsk(sent)) return sendToLook(target, sent)
    const answer = await askTwice(sent)
    if (answer !== 'nothing') return conclude(target, sent, answer)
    if (isFree) return take(target, tap)
    await fail(target, sent)
    void showToast('刚才的操作没有成功，请重试')
  }

  /* How it ends */

  /** `sent` is the attempt that has counted. */
  function succeed(target: Target, result: Result, sent: SentStep): Outcome<Result> {
    const isCorrected = isWanted() && sent.entered !== undefined && sent.entered !== entered()
    attempts.delete(target)
    if (!sent.made) happened?.(result)
    const unpaid = made?.(result) ?? []
    if (unpaid.length) noteSent(target, { ...sentStep(target), resolver, made: unpaid })
    else forgetUnlessRead(target)
    return { result, isCorrected }
  }

  async function fail(target: Target, sent?: Attempt) {
    forgetUnlessRead(target)
    if (sent) attempts.set(target, sent)
    await failed?.()
  }

  /** What is on screen about the record is out of date until it has been read again, which then ends the step. */
  const forgetUnlessRead = (target: Target) =>
    (resolver === 'record' && isShown(target)) || forgetStep(target)

  /** `say` tells the user what the server has refused it for. */
  async function takeRefusal(target: Target, say: () => void, earlier?: Attempt): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    const lost = earlier?.wasRefused ? undefined : earlier
    if (!sent || (!lost && (!find || refusalStands))) {
      say()
      return void (sent && (await fail(target)))
    }
    if (!canAsk(lost ?? sent)) {
      say()
      return sendToLook(target, sent)
    }
    const answer = (await within(PATIENCE, askAfterRefusal(sent))) ?? 'no answer'
    if (typeof answer === 'object') return succeed(target, answer.result, lost ?? sent)
    say()
    if (answer !== 'no answer') await fail(target, { ...sent, wasRefused: !lost })
    return undefined
  }

  /** No response came. */
  async function findLost(target: Target): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    // Its user has signed out meanwhile.
    if (!sent) return
    if (resolver === 'step') return findOut(target, sent)
    // Whatever shows the record reads it again after this.
    if (isShown(target)) await promiseTimeout(LATE)
  }

  const findOut = async (target: Target, sent: SentStep) =>
    canAsk(sent) ? conclude(target, sent, await askTwice(sent)) : sendToLook(target, sent)

  async function conclude(target: Target, sent: SentStep, answer: Answer<Result>): Promise<Outcome<Result>> {
    if (typeof answer === 'object') return succeed(target, answer.result, sent)
    if (answer === 'nothing') await fail(target, sent)
    if (answer === 'refused' && look) return sendToLook(target, sent)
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
  const canAsk = (sent: SentStep) =>
    find && (!before || !look || sent.before !== undefined || sent.made !== undefined)

  /** `isQuiet`: the user has not asked, and hears of nothing but the answer. */
  async function ask(sent: SentStep, { isQuiet = false } = {}): Promise<Answer<Result>> {
    try {
      const asking = () => find!(sent as Sent<Note, Before>)
      const result = await (isQuiet ? withoutWords(asking) : asking())
      return result === undefined ? 'nothing' : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      return isRefusal(error) && !asksForLogin(error) ? 'refused' : 'no answer'
    }
  }

  /** The server may still be at work on a step whose response got lost: what it does not know yet is asked once more. */
  async function askTwice(sent: SentStep) {
    const answer = await ask(sent)
    return answer === 'nothing' || answer === 'refused' ? askLater(sent) : answer
  }

  /** What a repetition is refused for has happened by then. Only a server that is busy for a moment is asked again. */
  async function askAfterRefusal(sent: SentStep) {
    const answer = await ask(sent, { isQuiet: true })
    return answer === 'refused' ? askLater(sent, { isQuiet: true }) : answer
  }

  const askLater = (sent: SentStep, options?: { isQuiet: boolean }) =>
    promiseTimeout(LATE).then(() => ask(sent, options))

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

  async function follow(outcome: Outcome<Result>, user: UserInfo['id']) {
    if (!outcome || isAnother(user)) return
    if (outcome.isCorrected) await tell(CORRECTED)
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
    // The form has only just opened: nobody has corrected anything yet.
    await run(only, () => findOut(only, { ...sent, entered: undefined }))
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
