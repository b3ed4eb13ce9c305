import { promiseTimeout } from '@vueuse/core'
import { computed, ref } from 'vue'
import { asksForLogin, isRefusal, isReported, type ReportedError, withWords, wordsOf } from '@/api/errors'
import { holdLoading, showToast, tell, whileAwaited } from '@/platform/dialogs'
import { refreshShown } from '@/platform/pages'
import {
  forgetStep,
  isComparable,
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
import { createBefore, whileSending, within, type Reading } from './before'
import type { Step, Unwrapped } from './forms'
import { createQuestion, LATE, type Answer } from './question'
import { CONFIRMING, offerToCheck } from './unconfirmed'

/*
 * What becomes of a step, such as an order or a refund, from the tap until the user knows how it has ended. It is stored on
 * the phone before it is sent, and stays there until its outcome is known:
 *
 *   success      `done` goes on with it on the step's page. A user who is elsewhere by then is told by `said`
 *   no response  the step may have happened. `find` asks the server, twice, as it may still be at work. Steps without `find`
 *                have their record read again, or send the user to look; see `forms.ts`
 *   refusal      the step may have happened, too. A browser repeats a request by itself when its connection breaks, and the
 *                app only hears that the repetition was refused; or another phone of the user was faster. So `find` asks the
 *                server first, and the refusal's message shows unless the step has happened. Steps without `find` believe a
 *                refusal, unless an earlier request got lost
 *   restart      the app was reloaded or ended before the response came. When the page opens again, `resume` asks the
 *                server, if the step has `find` and always the same target. Otherwise the record is read again, or the next
 *                tap finds out
 *
 * Where the server can't be reached, the outcome stays unknown, and the next tap only asks again. Once the server has said
 * that it knows nothing of the step, the next tap sends a new one. If the response to the last one got lost, the tap first
 * asks again, as long as the page stays open: the request may have arrived late. What was refused can't, so it is forgotten.
 * But a busy server may refuse the question too, and have done the step all the same: then the next tap also asks first. So
 * it does after a refusal that came as an HTTP error.
 *
 * `question.ts` puts the question. `before.ts` reads what there was before the step, which `find` compares with.
 */

/** Present when the step has happened. */
type Outcome<Result> =
  | {
      result: Result
      /** The form holds something else by now than what was sent. */
      isCorrected?: boolean
    }
  | undefined

/** What a tap sends. While the app still asks the server about an earlier request, the user may change the form. */
interface Tap<Values> {
  values: Values
  /** A digest of the form. */
  entered?: string
}

/** The page of the step. What the user sees of the outcome depends on whether they are still there. */
interface Place {
  isOnTop: () => boolean
  isGone: () => boolean
  /** The user still sees the button that they have tapped. */
  isWanted: () => boolean
}

/** After a failure the user waits this long for what the server says of the step, and then reads what has failed. */
const PATIENCE = 10_000

const CORRECTED = '已按修改前的内容提交，之后的修改没有提交'
/** What the step has made was paid elsewhere, or cancelled: another one is the user's choice. */
const ALREADY_OVER = '上一笔订单已支付或取消，如需再次提交请重试'
const NO_ANSWER = '暂时查不到结果，请稍后再试'
/** For a step that names no page where the user can look. */
const MAY_HAVE_HAPPENED = '刚才的操作可能已经成功，请先查看，不要重复提交'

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
    isFree,
    look,
  } = step as Step<Values, Result, Note, Before>
  const targetOf = (values: Values) => (typeof on === 'string' ? on : on(...values))
  /** Its target, if that is always the same one. */
  const only = typeof on === 'string' ? on : undefined
  const resolver: Resolver = find || look ? 'step' : 'record'
  /** Like an order: a second one costs the user as much again. */
  const mayRepeat = Boolean(made) && !isUnique
  const { isKnown, read, readBefore, readAtTap } = createBefore(before, mayRepeat)
  const { canAsk, ask, askTwice, askOnceMore, askAfterRefusal } = createQuestion({ find, before, look })
  /**
   * Earlier requests that may have done the step after all. Their responses got lost, and the server has not confirmed them
   * since; or, with `isRefused`, it has refused them and would not say more. As long as they are kept, `find` compares with
   * what there was before them.
   */
  const doubtful = new Map<Target, SentStep>()
  /** What the form holds. It is compared only, so its text is not stored. */
  const entered = () => form && md5(JSON.stringify(form()))

  /* A tap */

  async function submit(...values: Values) {
    const target = targetOf(values)
    const state = stepState(target)
    if (state === 'confirming') return void showToast(CONFIRMING)
    if (state === 'pending') return
    const tap = { values, entered: entered() }
    await run(target, () => (state === 'unclear' ? askAgain(target, tap) : sendUnlessDone(target, tap)))
  }

  /** Sends the step, unless an earlier request has done it after all. */
  async function sendUnlessDone(target: Target, tap: Tap<Values>) {
    const earlier = doubtful.get(target)
    const answer = earlier && canAsk(earlier) && (await ask(earlier, { isQuiet: true }))
    if (typeof answer === 'object') return succeed(target, answer.result, earlier!)
    if (answer && !step.isAutomatic && !isWanted()) return
    if (!earlier?.isRefused) return sendNow(target, tap)
    if (answer === 'nothing') doubtful.delete(target)
    if (answer === 'no answer') return void showToast(NO_ANSWER)
    // The store is still busy. Another order could be a second one, so the user looks first.
    if (answer === 'refused' && mayRepeat) return sendToLook(target, earlier)
    return sendNow(target, tap, answer === 'refused')
  }

  /** `isRefused`: the server still refuses to say what has become of the earlier one. */
  async function sendNow(
    target: Target,
    { values, entered }: Tap<Values>,
    isRefused = false,
  ): Promise<Outcome<Result>> {
    const earlier = doubtful.get(target)
    // A step without `before` goes out at once, as the user may leave or sign out in the next moment.
    const isAsked = before && earlier?.before === undefined
    const was: Reading<unknown> = isAsked ? await readAtTap() : { value: earlier?.before, isRefused }
    // The user may have left while `before` was read. Nothing was sent yet, so the tap is taken back.
    if (before && !step.isAutomatic && !isWanted()) return
    const sent = noteSent(target, { resolver, note: note?.(...values), before: was.value, entered })
    try {
      const result = await withWords(() => whileSending(() => send(...values)))
      // If the user has signed out meanwhile, nothing may be stored for the next one.
      return sentStep(target) ? succeed(target, result, sent) : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      // Without a sign-in the server has done nothing.
      if (asksForLogin(error)) return void forgetStep(target)
      const showMessage = wordsOf(error as ReportedError)
      if (isRefusal(error)) {
        // A busy server may have refused to tell only for a moment, and has done the step all the same. So it is asked again.
        const isStillRefused = was.isRefused && (await within(PATIENCE, read()))?.isRefused
        return afterRefusal(target, showMessage, {
          earlier: earlier?.isRefused ? undefined : earlier,
          isStillRefused,
          mayArrive: (error as Error).cause !== undefined,
        })
      }
      return afterLostResponse(target, showMessage)
    }
  }

  /**
   * The outcome of the last request is unknown. This tap only finds it out, as the price or the places may have changed
   * since. Two kinds are sent again at once: steps that cost nothing (`isFree`), and steps whose record is not on screen,
   * as nothing can tell their outcome.
   */
  async function askAgain(target: Target, tap: Tap<Values>) {
    const sent = sentStep(target)
    if (resolver === 'record' || sent?.resolver !== 'step') {
      // What shows the record reads it again after this.
      return isShown(target) ? undefined : sendNow(target, tap)
    }
    if (!canAsk(sent)) return sendToLook(target, sent)
    const answer = await askTwice(sent, { isQuiet: true }).finally(holdLoading())
    if (answer === 'no answer') return void showToast(NO_ANSWER)
    if (isFree && (answer === 'nothing' || answer === 'refused')) return sendNow(target, tap)
    const outcome = await conclude(target, sent, answer)
    if (answer === 'nothing') void showToast(sent.made ? ALREADY_OVER : '刚才的操作没有成功，请重试')
    return outcome
  }

  /* How it ends */

  /** `sent` is the request that has done it: the latest one, or one before. */
  function succeed(target: Target, result: Result, sent: SentStep): Outcome<Result> {
    const isCorrected = isWanted() && sent.entered !== undefined && sent.entered !== entered()
    doubtful.delete(target)
    if (!sent.made) happened?.(result)
    const unpaid = made?.(result) ?? []
    if (unpaid.length) noteSent(target, { ...sentStep(target), resolver, made: unpaid })
    else forgetUnlessRead(target)
    return { result, isCorrected }
  }

  /** It has not happened. The next tap sends it again. */
  async function fail(target: Target) {
    forgetUnlessRead(target)
    await failed?.()
  }

  /** What is on screen about the record is out of date until it has been read again, which then ends the step. */
  const forgetUnlessRead = (target: Target) =>
    (resolver === 'record' && isShown(target)) || forgetStep(target)

  /**
   * `showMessage` tells the user why the server has refused it. If the response to an `earlier` request got lost, that may
   * have arrived late, and be the reason. `isStillRefused`: the server does not tell what there is `before`
   * the step either. Then only an `earlier` request is a reason to ask it for more. `mayArrive`: it came with an HTTP status of
   * its own, as when the server has waited in vain for another one, which may still be at work.
   */
  async function afterRefusal(
    target: Target,
    showMessage: () => void,
    {
      earlier,
      isStillRefused,
      mayArrive,
    }: { earlier?: SentStep; isStillRefused?: boolean; mayArrive: boolean },
  ): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    // The user has signed out meanwhile, and the next one need not read it.
    if (!sent) return
    if (!earlier && (!find || refusalStands || isStillRefused)) {
      showMessage()
      keepRefused(target, sent)
      return void (await fail(target))
    }
    if (!canAsk(earlier ?? sent)) {
      showMessage()
      return sendToLook(target, earlier ?? { ...sent, isRefused: true })
    }
    const first = (await within(PATIENCE, askAfterRefusal(sent))) ?? 'no answer'
    if (typeof first !== 'object') showMessage()
    // A late order is looked for at once: a tap on another page would know nothing of it, and place a second one.
    const answer = mayArrive && mayRepeat ? await askOnceMore(sent, first, { isQuiet: true }) : first
    if (typeof answer === 'object') return succeed(target, answer.result, earlier ?? sent)
    if (answer === 'refused' || mayArrive) keepRefused(target, sent)
    if (answer === 'nothing' || answer === 'refused') await fail(target)
    else updateStep(target, { isRefused: !earlier })
    return undefined
  }

  /** A busy server may have done what it has refused, so the next tap asks first. */
  const keepRefused = (target: Target, sent: SentStep) =>
    before && canAsk(sent) && doubtful.set(target, { ...sent, isRefused: true })

  /** No response came. Mostly the step has happened, and the server says so at once: then there is nothing to tell. */
  async function afterLostResponse(target: Target, showMessage: () => void): Promise<Outcome<Result>> {
    const sent = sentStep(target)
    const asking = sent && canAsk(sent) ? ask(sent, { isQuiet: true }) : undefined
    if (typeof (asking && (await within(PATIENCE, asking))) !== 'object') showMessage()
    // The user has signed out meanwhile.
    if (!sent) return
    if (asking) return conclude(target, sent, await askOnceMore(sent, await asking))
    if (resolver === 'step') return sendToLook(target, sent)
    // Whatever shows the record reads it again after this.
    if (isShown(target)) await promiseTimeout(LATE)
  }

  const findOut = async (target: Target, sent: SentStep) =>
    canAsk(sent) ? conclude(target, sent, await askTwice(sent)) : sendToLook(target, sent)

  async function conclude(target: Target, sent: SentStep, answer: Answer<Result>): Promise<Outcome<Result>> {
    if (typeof answer === 'object') return succeed(target, answer.result, sent)
    if (answer === 'nothing') {
      keepLost(target, sent)
      await fail(target)
    }
    // A server that goes on refusing the question would leave the outcome unknown for good.
    if (answer === 'refused' && !isFree) return sendToLook(target, sent)
    return undefined
  }

  /** Only a request whose response got lost can still arrive. One that was refused never will. */
  const keepLost = (target: Target, sent: SentStep) =>
    sent.isRefused || !isComparable(sent) || doubtful.set(target, sent)

  /** The step stays stored until the user has closed the dialog, since a reload would take the dialog away unread. */
  function sendToLook(target: Target, sent: SentStep) {
    keepLost(target, sent)
    const { content, url, label } = look ?? { content: MAY_HAVE_HAPPENED }
    void offerToCheck(content, url, { label }).then(() => forgetStep(target))
    return undefined
  }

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
    // What was read before this step does not count for the next one.
    else if (step.readsOnOpen && isUserLogin()) void readBefore()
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

  const leave = (target: Target) => isUnique || leaveUnpaid(target)

  /**
   * Finds out what has become of a step that was sent before the page opened, for example before a restart. It sends
   * nothing new. `isReady` resolves when the page may ask the server.
   */
  async function resume(isReady?: Promise<unknown>) {
    const earlier = only && sentStep(only)
    if (!only || !find || !earlier || running.value) return
    const runsBefore = runs
    await isReady
    await whenOver(only, 'pending', 'confirming')
    // A tap was faster, and has found out.
    if (runs !== runsBefore) return
    // If another page has just ended it, this one still asks, to show the outcome too. What was paid meanwhile is over,
    // though: `payments.ts` has told the user.
    const sent = sentStep(only) ?? (earlier.made ? undefined : earlier)
    if (sent?.resolver !== 'step' || isGone() || !isUserLogin()) return
    // The form has only just opened, and may be empty. Only what the user changes from now on is a correction.
    await run(only, () => findOut(only, { ...sent, entered: undefined }))
    updateStep(only, { entered: entered() })
  }

  return {
    /** The step runs, on this page or on another. */
    busy: computed(() => running.value > 0 || (only !== undefined && stepState(only) === 'pending')),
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
