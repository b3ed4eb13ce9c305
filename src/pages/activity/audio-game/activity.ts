import { senTrack, type Properties } from '@/analytics/track'
import type { AudioQuestion, AudioQuizActivity } from '@/api/audio-quiz'

/* The questions of the quiz, and its events for analytics. */

export const LETTERS = ['A', 'B', 'C']

/** The quiz among the games whose prizes are listed. */
export const QUIZ = 3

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
