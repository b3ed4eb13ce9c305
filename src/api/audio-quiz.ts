import type { UserPrize } from './prizes'
import type { Flag } from './records/design'
import type { Id } from './records/result'
import { request, requestApi } from './request'

/* The dialect listening quiz of the marketing service. */

export interface AudioQuestion {
  id: Id
  name?: string
  optionA?: string
  optionB?: string
  optionC?: string
  /** "A", "B" or "C". */
  correctOption?: string
  audioResource?: string
}

export interface AudioQuizActivity {
  id: Id
  status?: Flag
  sharePicUrl?: string
  audioQuestionBankList?: AudioQuestion[] | null
}

/** A text says why there is nothing to play. */
export type QuizResponse = string | AudioQuizActivity | AudioQuizActivity[] | null

export interface QuizResult {
  winUserPrizes?: UserPrize[] | null
  /** How often the user can still play. */
  remainingAnswersNum?: number | string
}

const get = <Data>(path: string, query?: object) => requestApi<Data>(`/mallmarket/${path}`, 'get', query)

/** The quizzes that the user can play now. */
export const getDongbeiPop = () => get<QuizResponse>('audioquizactivity/game/getList')
/** The quiz that a friend has shared. */
export const shareEnterDongBeiHua = (query: { id: Id }) =>
  get<QuizResponse>('audioquizactivity/game/getOne', query)

/** Ends an attempt; every call pays out its prizes. `questionIds` are joined by ",". */
export const submitDongBeiHuaAnswer = (query: { id: Id; winsNum: number; questionIds: string }) =>
  get<QuizResult | null>('audioquizactivity/game/lotteries', query)

/** Kept for asking the questions by themselves; today they come with the activity. */
export const getDongbeiQuestions = (query: object) =>
  request<AudioQuestion[]>('/mallmarket/dongbeihua/game/questions', 'get', query)
