import { promiseTimeout } from '@vueuse/core'
import { asksForLogin, isRefusal, isReported, withoutWords } from '@/api/errors'
import type { SentStep } from '@/store/steps'
import type { Sent, Step } from './forms'
import type { Doubt } from './verdict'

/* Asks the server, by a step's `find`, whether the step has happened. */

export type Answer<Result> = { result: Result } | Doubt

/** The server may still be at work on a step whose response got lost: after this many ms it is asked once more. */
export const LATE = 3000

interface Options {
  /** A question that fails shows no message, as the user has not asked it. */
  isQuiet?: boolean
}

export function createQuestion<Values extends unknown[], Result, Note, Before>({
  find,
  unpaid,
  before,
  look,
}: Step<Values, Result, Note, Before>) {
  /**
   * `find` recognises what is new by what there was `before`. If that could not be read, the user is sent to look. What the
   * step has made is known by its id.
   */
  const canAsk = ({ made, before: known }: SentStep) =>
    Boolean(find) && (made !== undefined || !before || !look || known !== undefined)

  async function ask(sent: SentStep, { isQuiet = false }: Options = {}): Promise<Answer<Result>> {
    if (!canAsk(sent)) return 'unaskable'
    try {
      const asking = () => (sent.made ? unpaid!.find(sent.made) : find!(sent as Sent<Note, Before>))
      const result = await (isQuiet ? withoutWords(asking) : asking())
      return result === undefined ? 'nothing' : { result }
    } catch (error) {
      if (!isReported(error)) throw error
      if (asksForLogin(error)) return 'signedOut'
      return isRefusal(error) ? 'busy' : 'silent'
    }
  }

  const askLater = (sent: SentStep, options?: Options) => promiseTimeout(LATE).then(() => ask(sent, options))

  /** The server may still be at work on the step: if it does not know of it yet, it is asked once more. */
  const askOnceMore = (sent: SentStep, answer: Answer<Result>, options?: Options) =>
    answer === 'nothing' || answer === 'busy' ? askLater(sent, options) : answer

  return {
    canAsk,
    ask,
    askOnceMore,
    askTwice: async (sent: SentStep, options?: Options) =>
      askOnceMore(sent, await ask(sent, options), options),
    /**
     * If a repetition was refused, the step itself has ended by then. So only a busy server is asked again. It may also be an
     * earlier request that has done it, if that got `lost`.
     */
    async askAfterRefusal(sent: SentStep, lost = sent) {
      if (!canAsk(lost)) return 'unaskable'
      const answer = await ask(sent, { isQuiet: true })
      return answer === 'busy' ? askLater(sent, { isQuiet: true }) : answer
    },
  }
}
