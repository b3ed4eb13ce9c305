import { activityEvents, useActivityStay } from '@/analytics/activity'
import { getCurrentTitle } from '@/analytics/titles'
import type { Id } from '@/api/records/result'
import type { WaterInfo, WaterPrize } from '@/api/records/water-tree'

const GAME = '青禾乐园'

/** The analytics of the game's page. */
export function useGameEvents(game: () => WaterInfo) {
  const source = { forward_source: getCurrentTitle(1) }
  const { view, click, share } = useActivityStay(
    GAME,
    () => ({ page_name: GAME, activity_id: game().id, activity_name: game().name }),
    { beginOn: 'show', leaving: () => (game().id ? source : undefined) },
  )
  return { view: () => view(source), click, share }
}

export function reportFinalPrize(prize: WaterPrize, activityName?: string, prizeId?: Id) {
  activityEvents(GAME, () => ({
    page_name: GAME,
    activity_id: prize.waterInfoId,
    activity_name: activityName,
  })).prize({
    forward_source: getCurrentTitle(),
    prize_name: prize.name ?? '',
    prize_id: prizeId ?? '',
  })
}
