import { senTrack, type Properties } from '@/analytics/track'
import type { AudioQuestion, AudioQuizActivity, QuizResponse } from '@/api/audio-quiz'
import { listOf } from '@/utils/values'

/* What the server says about the quiz, as the game needs it. */

export const LETTERS = ['A', 'B', 'C']

/** The quiz among the games whose prizes are listed. */
export const QUIZ = 3

/** Why the quiz can't be played. */
export enum ActivityStatus {
  Init = -1,
  NotStarted,
  TodayEnded,
  ActivityEnded,
  NoAttempts,
  NoActivity,
}

const STATUS_OF_TEXT: Record<string, ActivityStatus | undefined> = {
  活动尚未开始: ActivityStatus.NotStarted,
  今日活动已结束: ActivityStatus.TodayEnded,
  活动已结束: ActivityStatus.ActivityEnded,
  游戏次数: ActivityStatus.NoAttempts,
  暂无活动: ActivityStatus.NoActivity,
}

/** The activities to be played one after the other, or why there are none. */
export function readResponse(response: QuizResponse): { waiting: AudioQuizActivity[]; status?: number } {
  if (typeof response === 'string') return { waiting: [], status: STATUS_OF_TEXT[response] }
  if (Array.isArray(response)) return { waiting: listOf(response) }
  return response ? { waiting: [response], status: Number(response.status) } : { waiting: [] }
}

const STATUS_PICTURES: Record<number, string | undefined> = {
  [ActivityStatus.NotStarted]: 'activity_not_started',
  [ActivityStatus.TodayEnded]: 'activity_today_ended',
  [ActivityStatus.ActivityEnded]: 'activity_ended',
  [ActivityStatus.NoAttempts]: 'activity_times_exhausted',
}

export const statusPicture = (status: number) => `${STATUS_PICTURES[status] ?? 'activity_no_current'}.png`

export const questionOf = ({
  name,
  optionA,
  optionB,
  optionC,
  correctOption,
  audioResource,
}: AudioQuestion) => ({
  name,
  audioResource,
  options: [optionA, optionB, optionC],
  correctOption: LETTERS.indexOf(correctOption ?? ''),
})

export type Question = ReturnType<typeof questionOf>

const TRACK_PARAMS = {
  page_name: '东北话小游戏活动页',
  page_level: '一级',
  activity_name: '东北话小游戏',
  activity_type_first: '玩法活动',
  activity_type_second: '东北话竞猜',
}

export const trackQuiz = (event: string, activity: AudioQuizActivity | undefined, more?: Properties) =>
  senTrack(event, { ...TRACK_PARAMS, activity_id: activity?.id ?? '', ...more })

export const trackQuizShare = (activity: AudioQuizActivity | undefined) =>
  trackQuiz('ActivityPageShareOrCollect', activity, { action_type: '分享' })
