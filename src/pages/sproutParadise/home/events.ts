import { activityEvents } from '@/analytics/activity'
import { getCurrentTitle } from '@/analytics/titles'
import type { Id } from '@/api/records/result'
import type { WaterInfo, WaterPrize } from '@/api/records/water-tree'

const GAME = '青禾乐园'

/** The analytics of one stay in the game. */
export const gameEvents = (activity: () => WaterInfo) =>
  activityEvents(GAME, () => ({
    page_name: GAME,
    activity_id: activity().id,
    activity_name: activity().name,
  }))

export function reportFinalPrize(prize: WaterPrize, activityName?: string, prizeId?: Id) {
  gameEvents(() => ({ id: prize.waterInfoId, name: activityName })).prize({
    forward_source: getCurrentTitle(),
    prize_name: prize.name ?? '',
    prize_id: prizeId ?? '',
  })
}
