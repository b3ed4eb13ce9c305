import type { ApiResult } from '@/api/records/result'
import type { SentStep } from '@/store/steps'
import type { Target } from '@/store/targets'

/* What a step can be, for `useStep`. */

interface AnyStep<Values extends unknown[], Result> {
  /** What it is done to. While a step is on its way there, no other one begins. */
  on: Target | ((...values: Values) => Target)
  send: (...values: Values) => Promise<Result>
  /** Runs once when a success is known, whether the response says so or `find`, and wherever the user is by then. */
  happened?: (result: Result) => unknown
  /** What follows on the page. Not called once the component is gone. */
  done?: (result: Result) => unknown
  /** It has not happened: the server has refused it, or knows nothing of it. The user has seen a message. */
  failed?: () => unknown
  /** Tells of the success if the user has gone to another page meanwhile. */
  said: string | ((result: Result) => string)
  /** The user has to act on the success, as on a door that has opened: `said` shows in a dialog. */
  isUrgent?: boolean
  /** The app sends it by itself, as at the end of a game, also if the user has left the page before that. */
  isAutomatic?: boolean
  /**
   * What the user has entered for it. If that is another by the time that a success is known, they are told that the change
   * was not sent.
   */
  form?: () => unknown
}

/*
 * A step has one of three forms. They differ in how its outcome is found out when the response is missing.
 */

/** The record tells: whatever shows the target says so by its option `about`, and reads it again. */
interface RecordTells<Values extends unknown[]> {
  /** What a page that opens anew must know of it. */
  note?: (...values: Values) => unknown
  before?: undefined
  find?: undefined
  refusalStands?: undefined
  made?: undefined
  isUnique?: undefined
  isFree?: undefined
  look?: undefined
}

/** The server is asked. */
type ServerIsAsked<Values extends unknown[], Result, Note, Before> = Question<Values, Result, Note, Before> &
  (ComparesWithBefore<Values, Before> | { before?: undefined; look?: undefined })

interface ComparesWithBefore<Values extends unknown[], Before> {
  /**
   * Reads what there is before the step, so that `find` can tell what is new. The step does not need it, and waits for a
   * moment at most; what comes later still serves.
   */
  before: (...values: Values) => Promise<Before>
  /** For when it could not be read at all. Without this, `find` can do without it, and only tells more with it. */
  look?: Look
}

interface Question<Values extends unknown[], Result, Note, Before> {
  /** What was sent, as far as `find` recognises the effect by it. It is stored, because the page may be gone by then. */
  note?: (...values: Values) => Note
  /**
   * Whether the step has happened: its result, or undefined if it has not. It is asked after a lost response, and after a
   * refusal too. So it must tell the step's effect from an older state, by `note`, by `before`, or because the step is
   * only offered while that effect is missing.
   */
  find: (sent: Sent<Note, Before>) => Promise<Result | undefined>
  /** An older state looks the same to `find`, as a coupon that the user has held for long. Then a refusal stands. */
  refusalStands?: boolean
  /**
   * What it has made and what is still to be paid. Until that is paid or its page left, a page that opens anew goes on
   * with it, and makes no second one.
   */
  made?: (result: Result) => Target[]
  /** With `made`: nobody does it twice. So it stays stored when its page is left, and opening the page goes on with it. */
  isUnique?: boolean
  /**
   * It costs nothing, and nothing can have changed that the user has agreed to. A tap that finds out that the last one
   * has not happened sends it again at once.
   */
  isFree?: boolean
}

/** The user is sent to look: the server has no answer. */
interface UserLooks {
  note?: undefined
  before?: undefined
  find?: undefined
  refusalStands?: undefined
  made?: undefined
  isUnique?: undefined
  isFree?: undefined
  look: Look
}

/** What may have happened, and the page where the user can see it, if there is one. */
interface Look {
  content: string
  url?: string
  label?: string
}

export interface Sent<Note, Before> extends SentStep {
  note: Note
  /** With `made` it can be missing, and without `look`. */
  before: Before
}

export type Step<Values extends unknown[], Result, Note, Before> = AnyStep<Values, Result> &
  (RecordTells<Values> | ServerIsAsked<Values, Result, Note, Before> | UserLooks)

/** A type error for a `send` that returns the response itself, which may be a refusal: `unwrap` turns that into a failure. */
export type Unwrapped<Result> = [Extract<Result, ApiResult>] extends [never]
  ? unknown
  : { send: 'Pass the response through `unwrap` first' }
