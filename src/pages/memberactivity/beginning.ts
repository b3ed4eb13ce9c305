import { computed } from 'vue'
import type { MemberActivityInfo } from '@/api/member-activities'
import { askWhileLate } from '@/composables/ask-while-late'
import { ActivityStatus, isCode } from './labels'

export const isUpcoming = ({ apiStatus }: MemberActivityInfo) => isCode(apiStatus, ActivityStatus.Upcoming)

/** When an upcoming activity begins. If the server still calls it upcoming then, `begun` is called again and again. */
export function useBeginning(read: () => MemberActivityInfo, begun: () => void) {
  askWhileLate(read, (activity) => isUpcoming(activity) && isCode(activity.beginSecond, 0), begun)
  // Computed again with each response, even if the number of seconds is the same.
  return computed(() => {
    const seconds = isUpcoming(read()) ? Number(read().beginSecond) : 0
    return seconds > 0 ? Date.now() + seconds * 1000 : undefined
  })
}
