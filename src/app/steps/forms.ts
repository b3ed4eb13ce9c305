import type { Success } from '@/api/records/result'
import type { SentStep } from '@/store/steps'
import type { Target } from '@/store/targets'

/* What a step can be, for `useStep`. */

interface AnyStep<Values extends unknown[], Result> {
  /** What it is done to. While a step is on its way there, no other one begins. In a list, a function of what was tapped. */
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
   * What the user has entered. If it is different by the time that a success is known, the user is told that the change was
   * not sent.
   */
  form?: () => unknown
}

/*
 * A step has one of three forms. They differ in how its outcome is found out when the response is missing.
 */

/** What a form has no use for. */
type Without<Option extends string> = { [Name in Option]?: undefined }
type BeforeOption = keyof ComparesWithBefore<unknown>
type FindOption = keyof Question<[], unknown, unknown, unknown>

/** The record tells. The list or loader that shows it names the target by its option `about`, and reads it again. */
interface RecordTells<Values extends unknown[]> extends Without<BeforeOption | Exclude<FindOption, 'note'>> {
  /** What a page that opens while the step is under way must know of it. */
  note?: (...values: Values) => unknown
}

/** The server is asked, by `find`. */
type ServerIsAsked<Values extends unknown[], Result, Note, Before> = Question<Values, Result, Note, Before> &
  (ComparesWithBefore<Before> | Without<BeforeOption>) & { on: Target | NamedByTap<Values> }

/** A tap without values names nothing: a function would only keep a page that opens again from asking. */
type NamedByTap<Values extends unknown[]> = Values extends [] ? never : (...values: Values) => Target

interface ComparesWithBefore<Before> {
  /**
   * Reads what there is before the step, so that `find` can tell what is new. Every tap reads it, and waits for a moment at
   * most. What is answered after the step was sent is not used, as it may hold its effect.
   */
  before: () => Promise<Before>
  /**
   * Reads it when the page opens too, and after each step, so that a tap on a slow line has it. `readBefore` does so at other
   * moments.
   */
  readsOnOpen?: boolean
  /**
   * Where to look if `before` was not known in time. Leave this out if `find` can then compare with what the page has shown,
   * from `note`.
   */
  look?: Look
}

interface Question<Values extends unknown[], Result, Note, Before> {
  /** What `find` recognises the effect of the step by. It is stored, as the app may be reloaded before `find` runs. */
  note?: (...values: Values) => Note
  /**
   * Whether the step has happened: its result, or undefined if it has not. It is asked after a lost response, and after a
   * refusal too. So it must tell the step's effect from an older state, by `note`, by `before`, or because the step is
   * only offered while that effect is missing.
   */
  find: (sent: Sent<Note, Before>) => Promise<Result | undefined>
  /**
   * A page that opens again, as after a reload, asks at once what has become of the step. False leaves that to the next tap. So
   * does a list, as only the tap says which of its records is meant.
   */
  resumes?: false
  /**
   * To `find`, an older state can look like the effect of the step, as a coupon that the user has held for long. So a refusal
   * is believed, and `find` only asked after a lost response.
   */
  refusalStands?: boolean
  /**
   * For a step that makes something which is paid afterwards, such as an order. Until that is paid, opening the page again goes
   * on with it and makes no second one.
   */
  unpaid?: {
    /** What is still to be paid. */
    of: (result: Result) => Target[]
    /** Reads that again: undefined if there is nothing left to go on with. */
    find: (made: Target[]) => Promise<Result | undefined>
  }
  /**
   * It can be done again, as an order, and then costs the user as much again. So a busy server is asked for longer after a
   * refusal, and what is still to be paid is left to its own page once this one is left.
   */
  costsAgain?: boolean
  /**
   * It costs nothing, and nothing that the user has agreed to can have changed. If a tap finds out that the last request has
   * come to nothing, it sends the step again at once.
   */
  isFree?: boolean
}

/** The user is sent to look, as the server can't be asked. */
interface UserLooks extends Without<FindOption | Exclude<BeforeOption, 'look'>> {
  look: Look
}

/** What may have happened, and the page where the user can see it, if there is one. */
export interface Look {
  content: string
  url?: string
  label?: string
  /** Runs once that page has been opened from the warning. */
  opened?: () => unknown
}

export interface Sent<Note, Before> extends SentStep {
  note: Note
  /** Undefined if it was not known in time. Then `find` only runs for a step without `look`. */
  before: Before
}

export type Step<Values extends unknown[], Result, Note, Before> = AnyStep<Values, Result> &
  (RecordTells<Values> | ServerIsAsked<Values, Result, Note, Before> | UserLooks)

/** A type error for a `send` that returns the response itself, which may be a refusal: `unwrap` turns that into a failure. */
export type Unwrapped<Result> = [Extract<Result, Success>] extends [never]
  ? unknown
  : { send: 'Pass the response through `unwrap` first' }
