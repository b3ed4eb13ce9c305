import { promiseTimeout } from '@vueuse/core'
import { asksForLogin, isRefusal, isReported, withoutWords } from '@/api/errors'

/* What there is before a step, such as the newest orders. `find` recognises by it what the step has changed. */

/** What `before` has read. Nothing for as long as there is no answer. */
export interface Reading<Before> {
  value?: Before
  /** The server has refused to tell. If it still does after refusing the step, the refusal is believed. */
  isBusy?: boolean
}

/** How long a tap waits for `before`, in milliseconds. */
const READ_AHEAD = 1500
/** How long it waits if the page has read it already: just enough for a newer answer on a good line. */
const READ_ANEW = 300

/** How many requests all steps have sent, and how many of them are under way. Each may change what `before` reads. */
let requests = 0
let underWay = 0

export async function whileSending<Result>(send: () => Promise<Result>) {
  requests++
  underWay++
  try {
    return await send()
  } finally {
    underWay--
  }
}

/** Undefined when it takes longer. */
export const within = <Value>(time: number, reading: Promise<Value>) =>
  Promise.race([reading, promiseTimeout(time)])

export function createBefore<Before>(before?: () => Promise<Before>, costsAgain?: boolean) {
  /** What was read last. It counts until any step of the app goes out, which may change it. */
  let early: { value: Before; requests: number } | undefined
  /** Counts how often the user has chosen something else. */
  let choices = 0

  /** Whether what `readBefore` has read still counts. */
  const isKnown = () => early?.requests === requests

  async function read({ isQuiet = true } = {}): Promise<Reading<Before>> {
    const begun = underWay ? undefined : [requests, choices].join()
    try {
      const value = await (isQuiet ? withoutWords(before!) : before!())
      // What is answered after a request has gone out may hold its effect: it says nothing of what there was before.
      if (begun === [requests, choices].join()) early = { value, requests }
      return { value }
    } catch (error) {
      if (!isReported(error)) throw error
      return { isBusy: isRefusal(error) && !asksForLogin(error) }
    }
  }

  return {
    isKnown,
    read,
    /**
     * Call it when the page opens, or when a purchase is priced, so that the tap has something to compare with, however slow
     * the line is then. `isOther`: the user has chosen something else, so what was read before no longer counts.
     */
    async readBefore({ isQuiet = true, isOther = false } = {}) {
      if (isOther) {
        early = undefined
        choices++
      }
      return (await read({ isQuiet })).value
    },
    /** Another phone may have changed it since it was read early, so it is read anew. But no tap waits long for that. */
    async readAtTap(): Promise<Reading<Before>> {
      const reading = await within(isKnown() ? READ_ANEW : READ_AHEAD, read())
      if (reading?.value !== undefined) return reading
      // What refuses to tell, such as an activity that is over, refuses the step too, and the user need not wait to hear so.
      // But a busy store may have taken an order: before anybody can place a second one, it is asked until it had time to
      // recover.
      return { value: isKnown() ? early!.value : undefined, isBusy: !costsAgain && reading?.isBusy }
    },
  }
}
