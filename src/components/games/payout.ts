import { myPrizeApi, type UserPrize } from '@/api/prizes'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { listOf } from '@/utils/values'

interface Payout {
  winUserPrizes?: UserPrize[] | null
}

/**
 * Returns what reports a game's result, for which the server hands out prizes. After a response that got lost it can be
 * called again: prizes that have come since the first time are the result, and nothing is reported twice.
 */
export function payoutOf<Result extends Payout>(game: Id, report: () => Promise<Result | null>) {
  let known: Set<string> | undefined

  return async (): Promise<Result | Payout | null> => {
    const prizes = listOf((await unwrap(myPrizeApi({ actType: game, current: 1, size: 50 })))?.records)
    const won = prizes.filter(({ id }) => known && !known.has(String(id)))
    if (won.length) return { winUserPrizes: won }
    known ??= new Set(prizes.map(({ id }) => String(id)))
    return report()
  }
}
