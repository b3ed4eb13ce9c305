import { perMember } from './basics'
import type { Member } from './members'

type Listener = (notice?: object) => void

/** Payment notices from the tills, for the app's long poll. Only an app that is listening gets one. */
export function createNotices() {
  const listeners = perMember(() => new Set<Listener>())

  return {
    /** Lets a test wait until the app listens. */
    isListening: (member: Member) => listeners(member).size > 0,

    send(member: Member, notice: object) {
      for (const listener of listeners(member)) listener(notice)
    },

    /** Resolves with the next notice, or with nothing when the time is up or the request is aborted. */
    next: (member: Member, milliseconds: number, signal: AbortSignal) =>
      new Promise<object | undefined>((resolve) => {
        if (signal.aborted) return resolve(undefined)
        const finish: Listener = (notice) => {
          clearTimeout(timer)
          listeners(member).delete(finish)
          resolve(notice)
        }
        const timer = setTimeout(finish, milliseconds)
        signal.addEventListener('abort', () => finish())
        listeners(member).add(finish)
      }),
  }
}
