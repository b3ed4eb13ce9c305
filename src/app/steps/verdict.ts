/*
 * What the app does about a request whose outcome is in question: after a lost response, after a refusal, and at the next tap.
 * The server is asked first. If it says that the step has happened, that settles it. Otherwise this table does.
 */

/** What the server says of a request, unless it has done the step. */
export type Doubt =
  /** It knows nothing of it. */
  | 'nothing'
  /** It responds, but refuses to tell: it may be busy, or the activity is over. */
  | 'busy'
  | 'silent'
  | 'signedOut'
  /** There is no question for it, or nothing to compare its answer with. */
  | 'unaskable'

type Verdict =
  /** It has not happened. The user may try again. */
  | 'fail'
  /** The tap sends it. */
  | 'send'
  /** Only the user can find out, and is told where to look. */
  | 'look'
  /** It stays unclear. The next tap asks again. */
  | 'wait'

type Verdicts = Record<Doubt, Verdict>

const VERDICTS = {
  /** No response has come, now or before the page was opened again. */
  lost: { nothing: 'fail', busy: 'look', silent: 'wait', signedOut: 'wait', unaskable: 'look' },
  /**
   * The server has refused it just now. Without `find`, or with `refusalStands`, that counts as `nothing`, unless an earlier
   * response got lost.
   */
  refused: { nothing: 'fail', busy: 'fail', silent: 'wait', signedOut: 'wait', unaskable: 'look' },
  /** A tap, while the outcome is unclear. The price or the places may have changed since, so it only asks. */
  unclear: { nothing: 'fail', busy: 'look', silent: 'wait', signedOut: 'wait', unaskable: 'look' },
  /** A tap on what is offered again. The request whose response got lost may have arrived late. */
  lostBefore: { nothing: 'send', busy: 'send', silent: 'send', signedOut: 'send', unaskable: 'send' },
  /**
   * So too, if the server has refused it by an HTTP error, or was too busy to tell: it may have happened, or still arrive. This
   * needs a `before` to compare with. After any other refusal, a tap sends without asking.
   */
  refusedBefore: { nothing: 'send', busy: 'send', silent: 'wait', signedOut: 'send', unaskable: 'send' },
} satisfies Record<string, Verdicts>

export type Occasion = keyof typeof VERDICTS
type Exceptions = { [When in Occasion]?: Partial<Verdicts> }

/** What costs nothing is sent again, and nobody has to look. */
const IF_FREE: Exceptions = { lost: { busy: 'wait' }, unclear: { nothing: 'send', busy: 'send' } }
/** Another order could be a second one, so the user looks first. */
const IF_COSTS_AGAIN: Exceptions = { refusedBefore: { busy: 'look' } }

export const verdictOf = (
  when: Occasion,
  doubt: Doubt,
  { isFree, costsAgain }: { isFree?: boolean; costsAgain?: boolean },
): Verdict =>
  (isFree && IF_FREE[when]?.[doubt]) || (costsAgain && IF_COSTS_AGAIN[when]?.[doubt]) || VERDICTS[when][doubt]
