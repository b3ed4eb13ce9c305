import { promiseTimeout } from '@vueuse/core'
import { asksForLogin, isRefusal, isReported, withoutWords } from '@/api/errors'
import { isComparable, type SentStep } from '@/store/steps'
import type { Sent } from './forms'

/* Asks the server, by a step's `find`, whether the step has happened. */

/** What the server says of the step. "refused": it responds, but does not tell. */
export type Answer<Result> = { result: Result } | 'nothing' | 'refused' | 'no answer' | 'signed out'

/** The server may still be at work on a step whose response got lost: after this many ms it is asked once more. */
export const LATE = 3000

interface Options {
  /** A question that fails shows no message, as the user has not asked it. */
  isQuiet?: boolean
}

/** The fields of a step that decide whether and how it can be asked. */
interface Asked<Result, Note, Before> {
  find?: (sent: Sent<Note, Before>) => Promise<Result | undefined>
  before: unknown
  look: unknown
}

export function createQuestion<Result, Note, Before>({ find, before, look }: Asked<Result, Note, Before>) {
  async function ask(sent: SentStep, { isQuiet = false }: Options = {}): Promise<Answer<Result>> {
    try {
      const asking = () => find!(sent as Sent<Note, Before>)
      const result = await (isQuiet ? withoutWords(asking) : asking())
      return result === undefined ? 'nothing' : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      if (asksForLogin(error)) return 'signed out'
      return isRefusal(error) ? 'refused' : 'no answer'
    }
  }

  const askLater = (sent: SentStep, options?: Options) => promiseTimeout(LATE).then(() => ask(sent, options))

  /** The server may still be at work on the step: if it does not know of it yet, it is asked once more. */
  const askOnceMore = (sent: SentStep, answer: Answer<Result>, options?: Options) =>
    answer === 'nothing' || answer === 'refused' ? askLater(sent, options) : answer

  return {
    /**
     * `find` recognises what is new by what there was `before`. If that could not be read, or an earlier version of the app
     * has written it, the user is sent to look. What the step has made is known by its id.
     */
    canAsk: (sent: SentStep) =>
      find &&
      (sent.made !== undefined || (isComparable(sent) && (!before || !look || sent.before !== undefined))),
    ask,
    askOnceMore,
    askTwice: async (sent: SentStep, options?: Options) =>
      askOnceMore(sent, await ask(sent, options), options),
    /** If a repetition was refused, the step itself has ended by then. So only a question that was refused is asked again. */
    async askAfterRefusal(sent: SentStep) {
      const answer = await ask(sent, { isQuiet: true })
      return answer === 'refused' ? askLater(sent, { isQuiet: true }) : answer
    },
  }
}
