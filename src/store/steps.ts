import { ref, shallowReactive, watch } from 'vue'
import { readStorage, writeStorage } from '@/platform/storage'

/*
 * The steps that are on their way: sent to the server, with an outcome that the app doesn't know yet. They are stored
 * for their user, because the app may be reloaded or the sign-in run out before the response comes. Pages take a step
 * by `useStep`, and ask here whether they may offer one.
 */

/**
 * What a step is done to: a kind and, where there are several, an id, as in "order 9301" or "commission". Steps on the
 * same target exclude each other, on all pages.
 */
export type Target = string

/** Who finds out how a step has ended. */
export type Resolver =
  /** Whoever reads the target's record next. */
  | 'record'
  /** The step itself, which has its own question for the server. */
  | 'step'
  /** `payments.ts`, which goes on asking until the store has heard of the money. */
  | 'payment'

export interface SentStep {
  /** When it was sent, by the phone's clock. */
  at: number
  resolver: Resolver
  /** By what its effect will be recognised. */
  note?: unknown
}

/** After this long its outcome no longer matters. */
const TOO_OLD = 24 * 60 * 60 * 1000

const changes = ref(0)

function sentSteps(): [Target, SentStep][] {
  void changes.value
  const steps = Object.entries(readStorage('stepsOnTheirWay') ?? {})
  return steps.filter(([, { at }]) => Date.now() - at < TOO_OLD)
}

function write(steps: [Target, SentStep][]) {
  writeStorage('stepsOnTheirWay', Object.fromEntries(steps))
  changes.value++
}

const allBut = (target: Target) => sentSteps().filter(([other]) => other !== target)

/** The step that was sent to this target, as long as its outcome is unknown. */
export const sentStep = (target: Target) => sentSteps().find(([other]) => other === target)?.[1]

/** Whether a payment has gone through, or may have, of which the store's record does not know yet. */
export const isConfirming = (target: Target) => sentStep(target)?.resolver === 'payment' && !isRunning(target)

export const sentPayments = () =>
  sentSteps().flatMap(([target, { resolver }]) => (resolver === 'payment' ? target : []))

export const noteSent = (target: Target, step: Omit<SentStep, 'at'>) =>
  write([...allBut(target), [target, { at: Date.now(), ...step }]])

/** Call it when the outcome is known. */
export function forgetStep(target: Target) {
  if (sentStep(target)) write(allBut(target))
}

/** What is under way in this run of the app: "answered" until the screen shows what the step has changed. */
const running = shallowReactive(new Map<Target, 'sent' | 'answered'>())

export const isRunning = (target: Target) => running.has(target)

/** Whether a step on this target is on its way. Until it has ended, offer no other one there, on no page. */
export const isOnItsWay = (target: Target) => isRunning(target) || sentStep(target) !== undefined

/** Whoever shows a record reads it again when a step that concerns it was answered. */
interface Reader {
  /** The target, or the kind of targets, that its records show. */
  about: () => Target
  read: (target: Target) => unknown
}
const readers = new Set<Reader>()
const isOfKind = (target: Target, kind: Target) => target.startsWith(`${kind} `)
/** A step on a whole kind, such as one on several orders at once, concerns each of its records. */
const concerns = (about: Target, target: Target) =>
  target === about || isOfKind(target, about) || isOfKind(about, target)
const readersOf = (target: Target) => [...readers].filter(({ about }) => concerns(about(), target))

export function addReader(reader: Reader) {
  readers.add(reader)
  return () => void readers.delete(reader)
}

/** Lets whatever is on screen about this target read it again. */
export const readAgain = (target: Target) => Promise.all(readersOf(target).map(({ read }) => read(target)))

/** Whether a request that may change this target is awaited. What is read meanwhile may be out of date. */
export const isSent = (about: Target) =>
  [...running].some(([target, state]) => state === 'sent' && concerns(about, target))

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

/** Resolves when no step is running there any more. */
export async function whenIdle(target: Target) {
  if (!isRunning(target)) return
  await new Promise<void>((resolve) => {
    watch(
      () => isRunning(target),
      () => resolve(),
      { once: true },
    )
  })
}

/** While the screen does not show yet what the last steps there have changed: resolves when it does. */
export function whenRead(targets: Target[]) {
  const read = targets.filter((target) => running.get(target) === 'answered')
  return read.length ? Promise.all(read.map(whenIdle)) : undefined
}

/** Whether a step is changing what is shown about this target, or about any of this kind. */
export const isChanging = (about: Target) =>
  [
    ...running.keys(),
    ...sentSteps().flatMap(([target, { resolver }]) => (resolver === 'record' ? target : [])),
  ].some((target) => concerns(about, target))

/** Whether anything shows what becomes of this target. */
export const isShown = (target: Target) => readersOf(target).length > 0

/**
 * Call it when records are about to be read, and the function that it returns with their targets: how the steps ended
 * that were answered before is known now.
 */
export function beginReading() {
  const answered = sentSteps().flatMap(([target, { resolver }]) =>
    resolver === 'record' && running.get(target) !== 'sent' ? target : [],
  )
  return (read: Target[]) => answered.filter((target) => read.includes(target)).forEach(forgetStep)
}
