import { ref } from 'vue'
import {
  getDongbeiPop,
  shareEnterDongBeiHua,
  type AudioQuizActivity,
  type QuizResponse,
} from '@/api/audio-quiz'
import { isRefusal } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { listOf } from '@/utils/values'

/** Why there is nothing to play, in the order of the server's codes: its text, and our picture. */
const REASONS = [
  ['活动尚未开始', 'activity_not_started'],
  ['今日活动已结束', 'activity_today_ended'],
  ['活动已结束', 'activity_ended'],
  ['游戏次数', 'activity_times_exhausted'],
  ['暂无活动', 'activity_no_current'],
]
const NO_ACTIVITY = 4

export const statusPicture = (status: number) => `${(REASONS[status] ?? REASONS[NO_ACTIVITY])[1]}.png`

/** The activities that can still be played: a shared one, or else all current ones. */
export function useActivities(shareId: () => Id | undefined) {
  /** The code of the reason; -1 until there is one. */
  const activityStatus = ref(-1)
  let waiting: AudioQuizActivity[] = []

  function read(response: QuizResponse) {
    waiting = []
    if (typeof response === 'string') {
      const status = REASONS.findIndex(([text]) => text === response)
      if (status >= 0) activityStatus.value = status
    } else if (Array.isArray(response)) {
      waiting = listOf(response)
    } else if (response) {
      waiting = [response]
      activityStatus.value = Number(response.status)
    }
  }

  async function load() {
    const id = shareId()
    try {
      read(await unwrap(id ? shareEnterDongBeiHua({ id }) : getDongbeiPop()))
    } catch (error) {
      if (!isRefusal(error)) throw error
      waiting = []
      activityStatus.value = NO_ACTIVITY
    }
  }

  return { activityStatus, load, next: () => waiting.shift() }
}
