import { createHash } from 'node:crypto'
import type { Call } from './protocol'

/** What happens to one call between the app and the store. */
export interface Trouble {
  /** Milliseconds until the store gets the request, and from then until the app gets the response. */
  there?: number
  back?: number
  /** The response waits for this. */
  until?: Promise<unknown>
  /**
   * `failed`: the request never reaches the store. `lost`: the store acts on it, but the response breaks off.
   * `cut`: the store acts, but the connection closes before the first byte of the response, and the browser repeats the
   * request by itself. `forestalled`: another phone of the user has sent the same just before. `expired`: the caller's
   * sign-in has run out just before.
   */
  fault?: 'failed' | 'lost' | 'cut' | 'forestalled' | 'expired'
}

export type Line = (call: Call) => Trouble

/** The middle platform's endpoints share a path and differ by their `method`. */
export const endpointOf = ({ method, path, query }: Call) =>
  `${method} ${path}${query.method ? `?method=${query.method}` : ''}`

/** Writes go wrong more often than reads, since that is where a shopper can lose something. */
function faultOf(roll: number, { method }: Call): Trouble['fault'] {
  const share = method === 'GET' ? 0.03 : 0.15
  if (roll < share) return 'failed'
  if (roll < share * 2) return 'lost'
  return roll < share * 2.2 ? 'expired' : undefined
}

/**
 * A line that delays, reorders and drops calls. A call's trouble depends only on the seed, its endpoint and how often
 * that endpoint has been called, so a seed plays the same way in whatever order the requests arrive.
 */
export function badLine(seed: string | number, longestDelay = 1500): Line {
  const counts = new Map<string, number>()

  return (call) => {
    const endpoint = endpointOf(call)
    const count = (counts.get(endpoint) ?? 0) + 1
    counts.set(endpoint, count)
    const hash = createHash('sha256').update(`${seed} ${endpoint} ${count}`).digest()
    const roll = (index: number) => hash.readUInt16BE(index * 2) / 0x10000
    // Squared, so that most calls are quick and a few are overtaken by later ones.
    const delay = (index: number) => (roll(index) ** 2 * longestDelay) / 2
    return { there: delay(0), back: delay(1), fault: faultOf(roll(2), call) }
  }
}
