import { computed, ref } from 'vue'
import { showToast, tell, whileAwaited } from '@/platform/dialogs'
import { refreshShown } from '@/platform/pages'
import { leaveUnpaid, runStep, sentStep, stepState, updateStep, whenOver, type Phase } from '@/store/steps'
import type { Target } from '@/store/targets'
import { getUserInfo, isAnother, type UserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { md5 } from '@/utils/md5'
import type { Step, Unwrapped } from './forms'
import { createSending, type Outcome } from './sending'
import { CONFIRMING } from './unconfirmed'

/*
 * A step, such as an order or a refund, from the tap until the user knows how it has ended. It is stored on the phone before
 * it is sent, and stays there until its outcome is known:
 *
 *   success      `done` goes on with it on the step's page. A user who is elsewhere by then is told by `said`
 *   no response  the step may have happened, or may still arrive late
 *   refusal      the step may have happened, too. A browser repeats a request by itself when its connection breaks, and the
 *                app only hears that the repetition was refused; or another phone of the user was faster
 *   restart      the app was reloaded or ended before the response came. A step with `find` asks as soon as its page opens
 *                again. With `resumes: false`, or if only a tap names its target, the next tap asks. Without `find`, the record
 *                is read again, or the next tap sends the user to look
 *
 * After all but a success the server is asked whether the step has happened:
 *
 *   verdict.ts   what follows from its answer, in a table. Begin there
 *   sending.ts   sends the step, asks, and does what the table says
 *   question.ts  puts the question, by the step's `find`
 *   before.ts    reads what there was before the step, which `find` compares with
 *   forms.ts     what a step can be. Those without `find` have their record read again, or send the user to look
 */

/** The page of the step. What the user sees of the outcome depends on whether they are still there. */
interface Place {
  isOnTop: () => boolean
  isGone: () => boolean
  /** The user still sees the button that they have tapped. */
  isWanted: () => boolean
}

const EVERYWHERE: Place = { isOnTop: () => true, isGone: () => false, isWanted: () => true }

const CORRECTED = '已按修改前的内容提交，之后的修改没有提交'
const UNDER_WAY = '上一次操作还在处理中，请稍后再试'

/** How a step stands that finds out itself how it has ended. */
const ASKED: Phase[] = ['unanswered', 'refused', 'unpaid']

/** What `useStep` does, for a step that belongs to no page, such as a designer's link. */
export function createStep<Values extends unknown[], Result, Note = undefined, Before = undefined>(
  step: Step<Values, Result, Note, Before> & Unwrapped<Result>,
  { isOnTop, isGone, isWanted } = EVERYWHERE,
) {
  const { on, find, resumes, form, done, said, isUrgent, isAutomatic, readsOnOpen, costsAgain } = step
  const targetOf = (values: Values) => (typeof on === 'string' ? on : on(...values))
  /** Its target, if that is known before a tap. */
  const only = typeof on === 'string' ? on : undefined
  /** What the form holds. It is compared only, so its text is not stored. */
  const entered = () => form && md5(JSON.stringify(form()))
  const { sendUnlessDone, askAgain, findOut, isKnown, readBefore } = createSending(
    step as Step<Values, Result, Note, Before>,
    { isWanted, entered },
  )
  /** What runs now, and how often anything has run. */
  const running = ref(0)
  let runs = 0
  /** The user has tapped here while a step from another page was on its way, and nothing has run here since. */
  let isHeldUp = false

  async function submit(...values: Values) {
    const target = targetOf(values)
    const state = stepState(target)
    if (state === 'confirming') return void showToast(CONFIRMING)
    if (state === 'pending') {
      // A second tap needs no words. But what another page has sent may be something else than this form holds.
      if (running.value || isAutomatic) return
      isHeldUp = true
      return void showToast(UNDER_WAY)
    }
    const tap = { values, entered: entered() }
    await run(target, () => (state === 'unclear' ? askAgain(target, tap) : sendUnlessDone(target, tap)))
  }

  async function run(target: Target, request: () => Promise<Outcome<Result>>) {
    running.value++
    runs++
    const user = getUserInfo()?.id
    await runStep(
      target,
      () => whileAwaited(request),
      (outcome) => follow(outcome, user),
    ).finally(() => running.value--)
    isHeldUp = false
    if (isGone()) leave(target)
    // What was read before this step does not count for the next one.
    else if (readsOnOpen && isUserLogin()) void readBefore()
  }

  async function follow(outcome: Outcome<Result>, user: UserInfo['id']) {
    if (!outcome || isAnother(user)) return
    if (outcome.isCorrected) await tell(CORRECTED)
    const isElsewhere = isGone() || !isOnTop()
    const followed = isGone() ? undefined : done?.(outcome.result)
    if (isElsewhere) {
      // It comes last, so that it replaces a toast of `done`, which is only clear on the step's own page.
      const words = typeof said === 'string' ? said : said(outcome.result)
      void (isUrgent ? tell(words) : showToast(words, { icon: 'success' }))
      refreshShown()
    }
    return followed
  }

  const leave = (target: Target) => costsAgain && leaveUnpaid(target)

  /**
   * Finds out what has become of a step that was sent before the page opened, for example before a restart. It sends
   * nothing new. `isReady` resolves when the page may ask the server.
   */
  async function resume(isReady?: () => Promise<unknown>) {
    if (!only || !find || resumes === false || running.value) return
    const earlier = sentStep(only)
    if (!earlier) return
    const runsBefore = runs
    await isReady?.()
    await whenOver(only, 'pending', 'confirming')
    // A tap was faster, and has found out.
    if (runs !== runsBefore) return
    // If another page has just ended it, this one still asks, to show the outcome too. What was paid meanwhile is over,
    // though: `payments.ts` has told the user.
    const sent = sentStep(only) ?? (earlier.made ? undefined : earlier)
    if (!sent || !ASKED.includes(sent.phase) || isGone() || !isUserLogin()) return
    // The form has only just opened, and may be empty. Unless the user wanted to send it, only what they change from now on is
    // a correction.
    await run(only, () => findOut(only, { ...sent, entered: isHeldUp ? sent.entered : undefined }))
    updateStep(only, { entered: entered() })
  }

  return {
    /** The step runs, on this page or on another. */
    busy: computed(() => running.value > 0 || (only !== undefined && stepState(only) === 'pending')),
    /** It runs here. The form rests meanwhile, but not for what another page has sent. */
    runsHere: computed(() => running.value > 0),
    /** The outcome of the last one is unknown: `submit` finds it out before it sends another. */
    unclear: computed(() => only !== undefined && ['unclear', 'confirming'].includes(stepState(only))),
    /** For a list: whether a step runs on what these values name. */
    isBusy: (...values: Values) => stepState(targetOf(values)) === 'pending',
    submit,
    readBefore,
    isKnown,
    /** Call it when a component that stays mounted opens again, such as a sheet. */
    resume,
    /** Call it when the user has been led to what is still to be paid, or has left. */
    leave: () => only && stepState(only) !== 'pending' && leave(only),
  }
}
