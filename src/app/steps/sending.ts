import { promiseTimeout } from '@vueuse/core'
import { asksForLogin, isRefusal, isReported, type ReportedError, withWords, wordsOf } from '@/api/errors'
import { holdLoading, showToast } from '@/platform/dialogs'
import { forgetStep, isShown, noteSent, sentStep, updateStep, type SentStep } from '@/store/steps'
import type { Target } from '@/store/targets'
import { createBefore, whileSending, within, type Reading } from './before'
import type { Step } from './forms'
import { createQuestion, LATE, type Answer } from './question'
import { offerToCheck } from './unconfirmed'
import { verdictOf, type Doubt, type Occasion } from './verdict'

/* Sends a step, and finds out how it has ended. `verdict.ts` has the table of what follows from what the server says. */

/** What a tap sends. While the app still asks the server about an earlier request, the user may change the form. */
export interface Tap<Values> {
  values: Values
  /** A digest of the form. */
  entered?: string
}

/** Present when the step has happened. */
export type Outcome<Result> =
  | {
      result: Result
      /** The form holds something else by now than what was sent. */
      isCorrected?: boolean
    }
  | undefined

interface Form {
  /** The user still sees the button that they have tapped. */
  isWanted: () => boolean
  /** A digest of what the form holds. */
  entered: () => string | undefined
}

/** After a failure the user waits this long for what the server says of the step, and then reads what has failed. */
const PATIENCE = 10_000

const QUIET = { isQuiet: true }

const FAILED = '刚才的操作没有成功，请重试'
/** What the step has made was paid elsewhere, or cancelled: another one is the user's choice. */
const ALREADY_OVER = '上一笔订单已支付或取消，如需再次提交请重试'
const NO_ANSWER = '暂时查不到结果，请稍后再试'
/** For a step that names no page where the user can look. */
const MAY_HAVE_HAPPENED = '刚才的操作可能已经成功，请先查看，不要重复提交'

/** All of this resolves with the step's outcome. */
export function createSending<Values extends unknown[], Result, Note, Before>(
  step: Step<Values, Result, Note, Before>,
  { isWanted, entered }: Form,
) {
  const { send, happened, failed, note, before, find, refusalStands, unpaid, costsAgain, look } = step
  const { isKnown, read, readBefore, readAtTap } = createBefore(before, costsAgain)
  const { canAsk, ask, askTwice, askOnceMore, askAfterRefusal } = createQuestion(step)
  /** Nobody asks how it has ended: whatever shows the record reads it again. */
  const isOnRecord = !find && !look
  /**
   * Requests that may have done the step, though it is offered again: no response has come, or the server has `refused` them
   * and would not say more. As long as one is kept, `find` compares with what there was before it.
   */
  const doubtful = new Map<Target, SentStep>()

  /* A tap */

  /** Sends the step, unless an earlier request has done it after all. */
  async function sendUnlessDone(target: Target, tap: Tap<Values>) {
    const earlier = doubtful.get(target)
    if (!earlier || !canAsk(earlier)) return sendNow(target, tap)
    const answer = await ask(earlier, QUIET)
    if (typeof answer !== 'object' && !isWanted()) return
    const when = earlier.phase === 'refused' ? 'refusedBefore' : 'lostBefore'
    return conclude(when, target, earlier, answer, tap)
  }

  /** The outcome of the last request is unknown. */
  async function askAgain(target: Target, tap: Tap<Values>) {
    const sent = sentStep(target)
    if (isOnRecord || !sent || sent.phase === 'unread') {
      // What shows the record reads it again after this. If nothing does, nothing can tell the outcome.
      return isShown(target) ? undefined : sendNow(target, tap)
    }
    const answer = await askTwice(sent, QUIET).finally(holdLoading())
    return conclude('unclear', target, sent, answer, tap)
  }

  /** `isBusy`: the server still refuses to say what has become of the earlier one. */
  async function sendNow(
    target: Target,
    { values, entered }: Tap<Values>,
    isBusy = false,
  ): Promise<Outcome<Result>> {
    const earlier = doubtful.get(target)
    // A step without `before` goes out at once, as the user may leave or sign out in the next moment.
    const mustRead = before && earlier?.before === undefined
    const was: Reading<unknown> = mustRead ? await readAtTap() : { value: earlier?.before, isBusy }
    // The user may have left while `before` was read. Nothing was sent yet, so the tap is taken back.
    if (before && !isWanted()) return
    const sent = noteSent(target, {
      phase: isOnRecord ? 'unread' : 'unanswered',
      note: note?.(...values),
      before: was.value,
      entered,
    })
    try {
      const result = await withWords(() => whileSending(() => send(...values)))
      // If the user has signed out meanwhile, nothing may be stored for the next one.
      return sentStep(target) ? succeed(target, result, sent) : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      // Without a sign-in the server has done nothing.
      if (asksForLogin(error)) return void forgetStep(target)
      const failure = error as ReportedError
      return isRefusal(failure)
        ? afterRefusal(target, failure, was.isBusy)
        : afterLostResponse(target, failure)
    }
  }

  /* A failure: its message only shows if the step has not happened all the same */

  async function afterLostResponse(target: Target, failure: ReportedError): Promise<Outcome<Result>> {
    const showMessage = wordsOf(failure)
    const sent = sentStep(target)
    const asking = sent && ask(sent, QUIET)
    if (typeof (asking && (await within(PATIENCE, asking))) !== 'object') showMessage()
    // The user has signed out meanwhile.
    if (!sent || !asking) return
    if (!isOnRecord) return conclude('lost', target, sent, await askOnceMore(sent, await asking))
    // Whatever shows the record reads it again after this.
    if (isShown(target)) await promiseTimeout(LATE)
  }

  /** `wasBusy`: the server has refused to tell what there was `before` the step, too. */
  async function afterRefusal(
    target: Target,
    refusal: ReportedError,
    wasBusy?: boolean,
  ): Promise<Outcome<Result>> {
    const showMessage = wordsOf(refusal)
    const lost = lostBefore(target)
    const told = lost ? undefined : await readRefusal(wasBusy)
    const sent = sentStep(target)
    // The user has signed out meanwhile, and the next one need not read it.
    if (!sent) return
    const first = told ?? (await within(PATIENCE, askAfterRefusal(sent, lost))) ?? 'silent'
    if (typeof first !== 'object') showMessage()
    // The server may have waited in vain for another one, which is still at work, and says so by an HTTP error. A late order is
    // looked for at once: a tap on another page would know nothing of it, and place a second one.
    const mayArrive = refusal.cause !== undefined
    const answer = mayArrive && costsAgain ? await askOnceMore(sent, first, QUIET) : first
    if (typeof answer === 'object') return succeed(target, answer.result, lost ?? sent)

    const refused: SentStep = { ...sent, phase: 'refused' }
    // It may have happened, or still arrive: the next tap asks first.
    if (before && answer !== 'unaskable' && (answer === 'busy' || mayArrive)) doubtful.set(target, refused)
    if (!lost && verdictOf('refused', answer, step) === 'wait') updateStep(target, { phase: 'refused' })
    return conclude('refused', target, refused, answer)
  }

  /** An earlier request whose response got lost. It may have arrived late, and be the reason for a refusal. */
  function lostBefore(target: Target) {
    const earlier = doubtful.get(target)
    return earlier?.phase === 'refused' ? undefined : earlier
  }

  /** What a refusal says by itself. Otherwise the server is asked whether the step has happened all the same. */
  async function readRefusal(wasBusy?: boolean): Promise<Doubt | undefined> {
    if (!find || refusalStands) return 'nothing'
    // It may have refused to tell what there was only for a moment, and have done the step all the same. So it is asked again.
    const isStillBusy = wasBusy && (await within(PATIENCE, read()))?.isBusy
    return isStillBusy ? 'busy' : undefined
  }

  /* How it ends */

  /** Carries out what the table says. `sent` is the request that the server was asked about. */
  async function conclude(
    when: Occasion,
    target: Target,
    sent: SentStep,
    answer: Answer<Result>,
    tap?: Tap<Values>,
  ): Promise<Outcome<Result>> {
    if (typeof answer === 'object') return succeed(target, answer.result, sent)
    switch (verdictOf(when, answer, step)) {
      case 'send':
        // What was refused and has not happened never will.
        if (when === 'refusedBefore' && answer === 'nothing') doubtful.delete(target)
        return sendNow(target, tap!, when === 'refusedBefore' && answer === 'busy')
      case 'look':
        return sendToLook(target, sent)
      case 'fail':
        keepLost(target, sent)
        forgetUnlessRead(target)
        await failed?.()
        if (tap) void showToast(sent.made ? ALREADY_OVER : FAILED)
        return
      case 'wait':
        if (tap && answer === 'silent') void showToast(NO_ANSWER)
    }
  }

  /** `sent` is the request that has done it: the latest one, or one before. */
  function succeed(target: Target, result: Result, sent: SentStep): Outcome<Result> {
    const isCorrected = isWanted() && sent.entered !== undefined && sent.entered !== entered()
    doubtful.delete(target)
    if (!sent.made) happened?.(result)
    const made = unpaid?.of(result)
    if (made?.length) noteSent(target, { ...sentStep(target), phase: 'unpaid', made })
    else forgetUnlessRead(target)
    return { result, isCorrected }
  }

  /** What is on screen about the record is out of date until it has been read again, which then ends the step. */
  const forgetUnlessRead = (target: Target) => (isOnRecord && isShown(target)) || forgetStep(target)

  /** Only a request whose response got lost can still arrive. One that was refused never will. */
  const keepLost = (target: Target, sent: SentStep) => sent.phase === 'refused' || doubtful.set(target, sent)

  /** The step stays stored until the user has closed the dialog, since a reload would take the dialog away unread. */
  function sendToLook(target: Target, sent: SentStep) {
    keepLost(target, sent)
    void offerToCheck(look ?? { content: MAY_HAVE_HAPPENED }).then(() => forgetStep(target))
    return undefined
  }

  return {
    sendUnlessDone,
    askAgain,
    /** For a request that was sent before the page opened. */
    findOut: async (target: Target, sent: SentStep) => conclude('lost', target, sent, await askTwice(sent)),
    isKnown,
    readBefore,
  }
}
