/**
 * A failure that has been dealt with: the user saw a dialog or the login page, or the call was meant to be silent.
 * It only stops the code that waited for the response. Loaders, `useSubmit` and the error catcher ignore it, so a call
 * that nobody waits for needs no `catch`.
 */
export class ReportedError extends Error {
  override name = 'ReportedError'

  /** The response's `code`, when the server refused the call. */
  readonly code?: number

  constructor(message: string, { code, cause }: { code?: number; cause?: unknown } = {}) {
    super(message, { cause })
    this.code = code
  }
}

/** The codes that ask for a sign-in: it has run out, or there was none. */
export const EXPIRED = [60001, 60002]
export const LOGIN_FIRST = 60003
export const SIGN_IN_CODES = [...EXPIRED, LOGIN_FIRST]

export const isReported = (error: unknown) => error instanceof ReportedError

/** The server has responded, and has not done what was asked. Without a response it may have done it all the same. */
export const isRefusal = (error: unknown) => error instanceof ReportedError && error.code !== undefined

/** The user is no longer signed in, or never was. */
export const asksForLogin = (error: unknown) =>
  error instanceof ReportedError && SIGN_IN_CODES.includes(error.code!)

/** For a call that the code can go on without: a reported failure becomes `undefined`, a bug still throws. */
export async function attempt<Result>(call: Promise<Result> | undefined): Promise<Result | undefined> {
  try {
    return await call
  } catch (error) {
    if (!isReported(error)) throw error
    return undefined
  }
}

/**
 * For a record that may be gone: the server's refusal becomes `undefined`. Any other failure still throws, also a
 * sign-in that has run out, which says nothing about the record.
 */
export async function unlessRefused<Result>(call: Promise<Result>): Promise<Result | undefined> {
  try {
    return await call
  } catch (error) {
    if (!isRefusal(error) || asksForLogin(error)) throw error
    return undefined
  }
}

/*
 * The words of a failure are the message that tells the user of it. A server may refuse a call although an earlier one has
 * done what was asked. The message would then mislead the user. A caller that can check this sends the call by `withWords`,
 * and decides itself whether the message shows.
 */

/** For each failure, the function that shows its message. */
const words = new WeakMap<object, () => unknown>()
let listeners = 0

/** Shows the user why a call has failed, unless its caller takes the message over by `wordsOf`. */
export function report(error: ReportedError, say: () => unknown) {
  if (!listeners) return void say()
  words.set(error, say)
  // The caller has received the failure by then. If it hasn't taken the message, as after a plain call, it shows now.
  setTimeout(() => wordsOf(error)())
}

/**
 * A refusal that the app itself reads from a response, which the server has not called one. `say` shows the user why, where
 * nothing else does.
 */
export function refusal(message: string, say?: () => unknown) {
  const error = new ReportedError(message, { code: 0 })
  if (say) report(error, say)
  return error
}

export async function withWords<Result>(call: () => Promise<Result>) {
  listeners++
  try {
    return await call()
  } finally {
    listeners--
  }
}

/** For calls that the user has not asked for: a failure shows no message. */
export async function withoutWords<Result>(call: () => Promise<Result>) {
  try {
    return await withWords(call)
  } catch (error) {
    if (isReported(error)) wordsOf(error as ReportedError)
    throw error
  }
}

/**
 * For a step that its record shows. The server refuses what has happened already: a request that a browser has repeated by
 * itself, or what another phone has done. Then there is nothing to tell, and nothing to respond with.
 */
export async function unlessDone<Result>(call: Promise<Result>, isDone: () => Promise<boolean>) {
  try {
    return await call
  } catch (error) {
    if (!isRefusal(error) || asksForLogin(error)) throw error
    const say = wordsOf(error as ReportedError)
    if (await attempt(withoutWords(isDone))) return undefined
    report(error as ReportedError, say)
    throw error
  }
}

/** Takes over the message of a failed `withWords` call; call it at once. The returned function shows the message. */
export function wordsOf(error: object) {
  const say = words.get(error)
  words.delete(error)
  return () => void say?.()
}
