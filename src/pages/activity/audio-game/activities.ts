import { ref } from 'vue'
import { getDongbeiPop, shareEnterDongBeiHua, type AudioQuizActivity } from '@/api/audio-quiz'
import { isRefusal } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { ActivityStatus, readResponse } from './activity'

/** The activities that are still to be played: the shared one, or without one those that are on. */
export function useActivities(shareId: () => Id | undefined) {
  /** Why there are none. */
  const activityStatus = ref<number>(ActivityStatus.Init)
  let waiting: AudioQuizActivity[] = []

  async function load() {
    const id = shareId()
    try {
      const { waiting: found, status } = readResponse(
        await unwrap(id ? shareEnterDongBeiHua({ id }) : getDongbeiPop()),
      )
      waiting = found
      if (status !== undefined) activityStatus.value = status
    } catch (error) {
      if (!isRefusal(error)) throw error
      waiting = []
      activityStatus.value = ActivityStatus.NoActivity
    }
  }

  return { activityStatus, load, next: () => waiting.shift() }
}
