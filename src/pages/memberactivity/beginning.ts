import { computed } from 'vue'
import type { MemberActivityInfo } from '@/api/member-activities'
import { askWhileLate } from '@/composables/ask-while-late'
import { hasAmount } from '@/utils/money'
import { ActivityStatus, isCode } from './labels'

export const isUpcoming = ({ apiStatus }: MemberActivityInfo) => isCode(apiStatus, ActivityStatus.Upcoming)

/** How many seconds the server may be late. Later than that, it holds the activity back. */
const LATEST = 600

function isLate(activity: MemberActivityInfo) {
  const { beginSecond } = activity
  if (!isUpcoming(activity) || !hasAmount(beginSecond)) return false
  return Number(beginSecond) <= 0 && Number(beginSecond) > -LATEST
}

/** When an upcoming activity begins. If the server still calls it upcoming then, `begun` is called again and again. */
export function useBeginning(read: () => MemberActivityInfo, begun: () => void) {
  askWhileLate(read, isLate, begun)
  // Computed again with each response, even if the number of seconds is the same.
  return computed(() => {
    const seconds = isUpcoming(read()) ? Number(read().beginSecond) : 0
    return seconds > 0 ? Date.now() + seconds * 1000 : undefined
  })
}
