import { promiseTimeout } from '@vueuse/core'
import { attempt } from '@/api/errors'
import { CONFIRMING } from '@/app/steps/unconfirmed'
import { showToast, tell } from '@/platform/dialogs'
import { firstPage, refreshShown, replacePage, topPage } from '@/platform/pages'
import {
  forgetMakers,
  forgetStep,
  holdTargets,
  noteSent,
  readAgain,
  sentPayments,
  sentStep,
  stepState,
  updateStep,
  whenOver,
  type SentStep,
} from '@/store/steps'
import type { Target } from '@/store/targets'
import { getUserInfo, isAnother } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { askStanding, isForGuests, isForOthers } from './businesses'
import type { Paid, Standing } from './standings'

/*
 * A payment is over when the buyer knows how it has ended. The phone may report it before the store knows, which often hears
 * of the money seconds later. Or only the store knows it, because the phone has ended the app while the payment app was in
 * front. Until both agree, what is being paid is not offered for payment again, and the store is asked.
 *
 *   beginPayment   nothing else can be done to the orders
 *   open           the money may move from now on, so the payment is stored
 *   succeed        the phone says that it is paid: the buyer knows
 *   settle         the phone says that it is not: the payment is forgotten
 *   close          the payment sheet is gone. Unless it was settled, the store is asked until it has heard of the money
 *
 * After 15 s without news the orders are offered again, and the store is still asked. The buyer is told once, by the first
 * of the phone and the store to report the money. This also ends the purchase that has made the orders. The store's record
 * proves that an order is paid, but not by whom: what others can pay too is called "订单已支付", not "支付成功".
 */

/** What is stored of a payment with the step on each of its targets. */
interface Payment {
  /** All that it pays. */
  targets: Target[]
  /** The page that it is made on, and the one that follows it. */
  from?: string
  next?: string
  /** The user is asked for their pay score instead of money. */
  isPayScore?: boolean
  /** The buyer knows that it went through; the store may not know yet. */
  isTold?: boolean
}

function paymentOf(target: Target): Payment | undefined {
  const sent = sentStep(target)
  return sent?.phase === 'paying' || sent?.phase === 'overdue' ? (sent.note as Payment) : undefined
}

/** It is being paid, and the buyer has not been told yet that it went through. */
function isUntold(target: Target) {
  const payment = paymentOf(target)
  return payment !== undefined && !payment.isTold
}

/** Nothing was heard of it for so long that it was offered again. */
const isOverdue = (target: Target) => sentStep(target)?.phase === 'overdue'

/** What the user waits for while this is `confirming`. */
export const confirmingWords = (target: Target) =>
  paymentOf(target)?.isPayScore ? '支付分授权结果确认中' : CONFIRMING

/** The buyer is told once. Whatever has made the orders has ended with the payment. */
function noteTold(targets: Target[]) {
  for (const target of targets) {
    const payment = paymentOf(target)
    if (payment) updateStep(target, { note: { ...payment, isTold: true } })
    forgetMakers(target)
  }
}

/** Payments that this run of the app has begun. It was ended during all others. */
const begunHere = new Set<Target>()

function sayPaid({ said = '支付成功', isUrgent }: Paid, isFromBefore: boolean) {
  // A toast would be lost in the app's start.
  if (isUrgent || isFromBefore) void tell(said)
  else void showToast(said, { icon: 'success' })
  refreshShown()
}

/** Tells the buyer on any page that the money has come, and leads on from the page of the payment. */
function announce(payment: Payment, paid: Paid, isFromBefore: boolean) {
  // The phone has reported nothing, so somebody else may have paid.
  if (payment.targets.some(isForOthers)) return sayPaid({ ...paid, said: '订单已支付' }, isFromBefore)
  const { from, next } = payment
  const page = topPage.value
  const hasLedOn = Boolean(page && next && page.fullPath === from && replacePage(page, next))
  sayPaid(hasLedOn ? {} : paid, isFromBefore && !hasLedOn)
}

const SECOND = 1000
/** Pauses between the questions; the last one repeats. */
const PAUSES = [1, 1, 2, 2, 3, 5, 10, 30].map((seconds) => seconds * SECOND)
/** How long the store may take to hear of a payment that nobody knows the result of, before it is offered again. */
const TIMEOUT = 15 * SECOND

/** The payments that the store is being asked about, by when they were made. Another one for the same is asked about anew. */
const asking = new Map<Target, number>()

/** Asks until the store has heard of the payment, or nothing is to be paid any more. */
async function confirm(target: Target) {
  const { at, phase } = sentStep(target) ?? {}
  if (at === undefined || asking.get(target) === at) return
  asking.set(target, at)
  const mayAsk = () => isUserLogin() || isForGuests(target)
  const current = () => (mayAsk() && sentStep(target)?.at === at ? paymentOf(target) : undefined)
  const isFromBefore = !begunHere.has(target)
  try {
    await firstPage
    void promiseTimeout(TIMEOUT).then(() => current() && offerAgain(target))
    for (let turn = 0; current(); turn++) {
      const answer = await attempt(askStanding(target))
      const payment = current()
      if (payment && answer && hasEnded(target, answer)) return end(target, payment, answer, isFromBefore)
      const isNews = turn === 0 && isFromBefore && phase === 'paying' && !payment?.isTold
      if (payment && isNews) void showToast(confirmingWords(target))
      await promiseTimeout(PAUSES[Math.min(turn, PAUSES.length - 1)])
    }
  } finally {
    if (asking.get(target) === at) asking.delete(target)
  }
}

/**
 * Unless the user knows that they have paid. The money may still come, so the store is asked further on. All that the
 * payment is for is offered again: a guest who pays by a link can't ask about the order itself. An earlier payment may have
 * paid a part of it.
 */
function offerAgain(target: Target) {
  if (!isUntold(target) || isOverdue(target)) return
  for (const offered of paymentOf(target)!.targets.filter(isUntold)) {
    updateStep(offered, { phase: 'overdue' })
    void readAgain(offered)
  }
}

/**
 * "over" does not say whether the order was paid or cancelled. So the app only stops asking if the phone has reported the
 * payment, or if it was already offered again after 15 s.
 */
const hasEnded = (target: Target, answer: Standing) =>
  answer === 'over' ? Boolean(paymentOf(target)?.isTold || isOverdue(target)) : answer !== 'due'

/** Whether the page that the payment leads to is in front, or its own if none follows: there the user sees what has come of it. */
const isFollowed = ({ from, next = from }: Payment) => topPage.value?.fullPath === next

function end(target: Target, payment: Payment, answer: Standing, isFromBefore: boolean) {
  if (typeof answer === 'object' && !payment.isTold) {
    noteTold(payment.targets)
    announce(payment, answer, isFromBefore)
  } else if (typeof answer === 'object' && answer.isUrgent && !isFollowed(payment)) {
    sayPaid(answer, isFromBefore)
  }
  // The orders behind a link can only be read by their buyer, and would be asked about in vain.
  for (const ended of answer === 'over' && isForGuests(target) ? payment.targets : [target]) {
    forgetStep(ended)
    void readAgain(ended)
  }
}

/** Goes on asking for all payments that the store has not heard of, those of an earlier run too. */
export const confirmPayments = () =>
  sentPayments().forEach((target) => void whenOver(target, 'pending').then(() => confirm(target)))

/**
 * Lets the targets rest while they are paid. Returns nothing when a step is on its way there already. `from` is the page
 * that it is made on, `next` the one that follows: the app may be ended meanwhile.
 */
export function beginPayment(targets: Target[], about: Pick<Payment, 'from' | 'next' | 'isPayScore'> = {}) {
  if (targets.some((target) => stepState(target) !== 'free')) return undefined
  const user = getUserInfo()?.id
  /** By target, the payment that was given up before this one. The store may still hear of it. */
  let earlier: [Target, SentStep | undefined][] = []
  let hasSucceeded = false
  const release = holdTargets(targets)
  const offeredAgain = targets.filter(isOverdue)
  let isClosed = false
  let isSettled = false

  /** Call it before the money may move. */
  function open() {
    earlier = targets.map((target) => [target, sentStep(target)])
    for (const target of targets) {
      begunHere.add(target)
      noteSent(target, { phase: 'paying', note: { targets, ...about } satisfies Payment })
    }
  }

  return {
    /** Ask it before `open`: the payment that was given up before this one may have gone through after all. */
    isOverMeanwhile: () => !offeredAgain.every(isOverdue),
    open,
    /**
     * The provider reports it, maybe long after `close`, or after it has called the payment off. Returns whether the buyer
     * does not know yet.
     */
    succeed() {
      if (isAnother(user)) return false
      hasSucceeded = true
      if (isSettled) open()
      const isNews = targets.some(isUntold)
      if (isNews) noteTold(targets)
      // What was offered again rests once more, and the store is asked about it at once.
      for (const target of targets.filter(isOverdue)) updateStep(target, { at: Date.now(), phase: 'paying' })
      if (isClosed) confirmPayments()
      return isNews
    },
    /** Nothing was paid, or the record tells all. */
    settle() {
      isSettled = true
      for (const [target, sent] of earlier) {
        // Meanwhile the earlier one has turned out to be paid, and the buyer was told.
        if (!hasSucceeded && paymentOf(target)?.isTold) continue
        if (sent) noteSent(target, sent)
        else forgetStep(target)
      }
    },
    close() {
      isClosed = true
      void release().then(confirmPayments)
    },
  }
}
