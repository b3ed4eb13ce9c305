import { useActivityStay } from '@/analytics/activity'
import { getCurrentTitle } from '@/analytics/titles'
import type { SeckillHall } from '@/api/campaigns'
import { numberOf } from '@/utils/values'

/** The events of the halls that the user looks at, each of which is a stay of its own. */
export function useHallStay() {
  let entered: SeckillHall | undefined
  const source = { forward_source: getCurrentTitle(1) }
  const events = useActivityStay(
    '秒杀',
    () => ({ page_level: 1, activity_id: entered?.id, activity_name: entered?.seckillName }),
    { leaving: () => entered && source },
  )

  return {
    leaveHall() {
      events.leave()
      entered = undefined
    },

    enterHall(hall: SeckillHall) {
      if (numberOf(hall.id) <= 0) return
      entered = hall
      events.enter()
      events.view(source)
    },

    reportClick: () => entered && events.click(),
    reportShare: () => entered && events.share(),
  }
}
