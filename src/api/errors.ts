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

export const isReported = (error: unknown) => error instanceof ReportedError

/** The server has responded, and has not done what was asked. Without a response it may have done it all the same. */
export const isRefusal = (error: unknown) => error instanceof ReportedError && error.code !== undefined

/** The user is no longer signed in, or never was. */
export const asksForLogin = (error: unknown) =>
  error instanceof ReportedError && [...EXPIRED, LOGIN_FIRST].includes(error.code!)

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
 * The server may refuse what it has done: then the refusal must not be said. Whoever can find that out sends the call by
 * `withWords`, and gets the words with the failure.
 */

/** How to tell the user of a failure. */
const words = new WeakMap<object, () => unknown>()
let listeners = 0

/** Tells the user why a call has failed, unless whoever has sent it takes the words over. */
export function report(error: ReportedError, say: () => unknown) {
  if (!listeners) return void say()
  words.set(error, say)
  // By then the failure has reached them. Another call may have failed that nobody listens for.
  setTimeout(() => wordsOf(error)())
}

export async function withWords<Result>(call: () => Promise<Result>) {
  listeners++
  try {
    return await call()
  } finally {
    listeners--
  }
}

/** For what the user has not asked for, and need not hear of. */
export async function withoutWords<Result>(call: () => Promise<Result>) {
  try {
    return await withWords(call)
  } catch (error) {
    if (isReported(error)) wordsOf(error as ReportedError)
    throw error
  }
}

/** Call it at once when a call by `withWords` has failed. Nothing is said until the returned function is called. */
export function wordsOf(error: object) {
  const say = words.get(error)
  words.delete(error)
  return () => void say?.()
}
