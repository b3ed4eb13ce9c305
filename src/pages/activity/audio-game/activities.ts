import { ref } from 'vue'
import { getDongbeiPop, shareEnterDongBeiHua, type AudioQuizActivity } from '@/api/audio-quiz'
import { isRefusal } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { ActivityStatus, readResponse } from './activity'

/** The activities that can still be played: a shared one, or else all current ones. */
export function useActivities(shareId: () => Id | undefined) {
  /** The message when there is nothing to play. */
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
