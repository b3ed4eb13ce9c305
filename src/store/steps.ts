import { ref, shallowReactive, watch } from 'vue'
import { readStorage, writeStorage } from '@/platform/storage'
import type { Target } from './targets'

/*
 * The steps that are on their way: what was sent for the user, and has not ended as far as the app knows. They are stored on
 * the phone, because the app may be reloaded before the response comes, and forgotten when the user signs out. Pages take a
 * step by `useStep`, and ask `stepState` whether they may offer one.
 *
 *   state       what it means                                  what leads on
 *   free        nothing is on its way                          a tap sends a step: pending
 *   pending     the response is awaited, or the screen does    a response: free, once the screen shows what has changed;
 *               not show yet what the step has changed         no response: unclear, or confirming after a payment
 *   unclear     no response came, or a refusal that may mean   the record is read, the server asked, or the user sent to
 *               that the step has happened before              look: free, and a retry is offered if nothing happened
 *   confirming  money may have moved that the store has not    the store hears of it, or nobody does for a while: free
 *               heard of
 */

export type StepState = 'free' | 'pending' | 'unclear' | 'confirming'

/** How far a step has come that has not ended, and who finds out how it ends. */
export type Phase =
  /** It was sent. The list or loader that reads the target's record next learns how it has ended. */
  | 'unread'
  /** It was sent. The step itself asks the server how it has ended, or sends the user to look. */
  | 'unanswered'
  /** The server has refused it, but may have done it all the same. The step itself asks. */
  | 'refused'
  /** It has made orders that are still to be paid. It ends when they are. */
  | 'unpaid'
  /** Money may have moved. `payments.ts` asks until the store has heard of it. */
  | 'paying'
  /** So too, but nothing was heard for so long that the payment is offered again. */
  | 'overdue'

export interface SentStep {
  /** When it was sent, by the phone's clock. */
  at: number
  phase: Phase
  /** What was sent, as far as its effect is recognised by it. */
  note?: unknown
  /** What there was before. Missing if that was not known in time. */
  before?: unknown
  /** A digest of the form that was sent. */
  entered?: string
  /** While it is unpaid: what it has made. */
  made?: Target[]
}

/** After this long its outcome no longer matters. */
const TOO_OLD = 24 * 60 * 60 * 1000

const changes = ref(0)

function sentSteps(): [Target, SentStep][] {
  void changes.value
  const steps = Object.entries(readStorage('stepsOnTheirWay') ?? {}) as [Target, SentStep][]
  return steps.filter(([, { at }]) => Date.now() - at < TOO_OLD)
}

function write(steps: [Target, SentStep][]) {
  writeStorage('stepsOnTheirWay', Object.fromEntries(steps))
  changes.value++
}

const allBut = (target: Target) => sentSteps().filter(([other]) => other !== target)

/** The step that was sent to this target, as long as it has not ended. */
export const sentStep = (target: Target) => sentSteps().find(([other]) => other === target)?.[1]

const targetsIn = (...phases: Phase[]) =>
  sentSteps().flatMap(([target, { phase }]) => (phases.includes(phase) ? target : []))

/** What is being paid, as far as the store has not heard of it. */
export const sentPayments = () => targetsIn('paying', 'overdue')

export function noteSent(target: Target, step: Omit<SentStep, 'at'>) {
  const sent: SentStep = { at: Date.now(), ...step }
  write([...allBut(target), [target, sent]])
  return sent
}

/** Adds to what is known of a step. */
export function updateStep(target: Target, changed: Partial<SentStep>) {
  const sent = sentStep(target)
  if (sent) write([...allBut(target), [target, { ...sent, ...changed }]])
}

/** Call it when the outcome is known. */
export function forgetStep(target: Target) {
  if (sentStep(target)) write(allBut(target))
}

/** Ends the steps that have made this: it is paid. */
export const forgetMakers = (made: Target) =>
  sentSteps()
    .filter(([, step]) => step.made?.includes(made))
    .forEach(([maker]) => forgetStep(maker))

/** Whether money may have moved for this of which the store has not heard yet. */
const isConfirming = (sent?: SentStep): boolean =>
  sent?.phase === 'paying' || Boolean(sent?.made?.some((made) => isConfirming(sentStep(made))))

/** Call it when the user has left the page of the step, and knows what is still to be paid: the step may be taken again. */
export function leaveUnpaid(target: Target) {
  const sent = sentStep(target)
  if (sent?.made && !isConfirming(sent)) forgetStep(target)
}

/** What is under way in this run of the app: "answered" until the screen shows what the step has changed. */
const running = shallowReactive(new Map<Target, 'sent' | 'answered'>())

/** How a target stands. Another step may be offered there only while it is free. */
export function stepState(target: Target): StepState {
  if (running.has(target)) return 'pending'
  const sent = sentStep(target)
  if (!sent || sent.phase === 'overdue') return 'free'
  return isConfirming(sent) ? 'confirming' : 'unclear'
}

/** Resolves when the target is in none of these states. */
export async function whenOver(target: Target, ...states: StepState[]) {
  const isOver = () => !states.includes(stepState(target))
  // Several may wait for this. The first of them to go on may have begun another step there, so it is checked again.
  while (!isOver()) {
    await new Promise<void>((resolve) => watch(isOver, () => resolve(), { once: true }))
  }
}

/** Whether a step on one of them changes what is shown about the other. */
const concerns = (one: Target, other: Target) =>
  one === other || one.startsWith(`${other} `) || other.startsWith(`${one} `)

/** A list or loader, which reads its records again when a step that concerns them was answered. */
interface Reader {
  /** The target, or the kind of targets, that its records show. */
  about: () => Target
  read: (target: Target) => unknown
}
const readers = new Set<Reader>()
const readersOf = (target: Target) => [...readers].filter(({ about }) => concerns(about(), target))

export function addReader(reader: Reader) {
  readers.add(reader)
  return () => void readers.delete(reader)
}

/** Whether anything shows what becomes of this target. */
export const isShown = (target: Target) => readersOf(target).length > 0

/** Lets whatever is on screen about this target read it again. */
export const readAgain = (target: Target) => Promise.all(readersOf(target).map(({ read }) => read(target)))

/** Something else than a step may have changed the target, such as a visit to the bank's own page. */
export const mayHaveChanged = (target: Target) => holdTargets([target])()

/** Lets these targets rest until the returned function is called and the screen shows what has become of them. */
export function holdTargets(targets: Target[]) {
  for (const target of targets) running.set(target, 'sent')
  return () =>
    Promise.all(
      targets.map((target) => {
        running.set(target, 'answered')
        return readAgain(target).finally(() => running.delete(target))
      }),
    )
}

/** Runs the request of a step, and what follows it. The target rests as for `holdTargets`. */
export async function runStep<Response>(
  target: Target,
  request: () => Promise<Response>,
  follow: (response: Response) => unknown,
) {
  running.set(target, 'sent')
  try {
    const response = await request()
    running.set(target, 'answered')
    await Promise.all([follow(response), readAgain(target)])
  } finally {
    running.delete(target)
  }
}

/** While the screen does not show yet what the last steps there have changed: resolves when it does. */
export function whenRead(targets: Target[]) {
  const read = targets.filter((target) => running.get(target) === 'answered')
  return read.length ? Promise.all(read.map((target) => whenOver(target, 'pending'))) : undefined
}

/*
 * What lists and loaders ask, which read the records.
 */

/** Whether a request that may change this target is awaited. What is read meanwhile may be out of date. */
export const isSent = (about: Target) =>
  [...running].some(([target, state]) => state === 'sent' && concerns(about, target))

/** Whether a step is changing what is shown about this target, or about any of this kind. */
export const isChanging = (about: Target) =>
  [...running.keys(), ...targetsIn('unread')].some((target) => concerns(about, target))

/**
 * Call it when records are about to be read, and the function that it returns with their targets: how the steps ended
 * that were answered before is known now.
 */
export function beginReading() {
  const answered = targetsIn('unread').filter((target) => running.get(target) !== 'sent')
  return (read: Target[]) => answered.filter((target) => read.includes(target)).forEach(forgetStep)
}
