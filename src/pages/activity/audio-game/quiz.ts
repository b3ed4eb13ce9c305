import { ref, shallowRef } from 'vue'
import { timeInFront } from '@/analytics/activity'
import { submitDongBeiHuaAnswer, type AudioQuizActivity, type QuizResult } from '@/api/audio-quiz'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { usePayout } from '@/components/games/payout'
import { keepDraft } from '@/composables/drafts'
import { useSubmit } from '@/composables/submit'
import { listOf } from '@/utils/values'
import { useActivities } from './activities'
import { QUIZ, trackQuiz } from './activity'
import { useAttempt } from './attempt'

type Step = 'start' | 'testing' | 'result' | 'end'

/** The result of an attempt. */
interface Score {
  activity: AudioQuizActivity
  wins: number
}

const sendScore = ({ activity, wins }: Score) =>
  unwrap(
    submitDongBeiHuaAnswer({
      id: activity.id,
      winsNum: wins,
      questionIds: listOf(activity.audioQuestionBankList)
        .map(({ id }) => id)
        .join(),
    }),
  )

interface Options {
  /** The id of a shared activity; without one the current activities are played. */
  shareId: () => Id | undefined
  /** Called when an attempt has ended. */
  ended: (activity: AudioQuizActivity) => void
  /** Called when the user has closed the last activity. */
  close: () => void
}

/** The quiz: one attempt after the other, and what each has brought. */
export function useQuiz({ shareId, ended, close }: Options) {
  const startTime = timeInFront()
  const currentStep = ref<Step>('start')
  const activityInfo = shallowRef<AudioQuizActivity>()

  const { activityStatus, load, next } = useActivities(shareId)
  let isLoaded = false

  const attempt = useAttempt({
    onAnswer: () => trackQuiz('ActivityClick', activityInfo.value),
    onEnd: (wins) => end({ activity: activityInfo.value!, wins }),
  })

  /** Prepares an attempt, which the start button begins. */
  function prepare(activity: AudioQuizActivity | undefined) {
    const bank = listOf(activity?.audioQuestionBankList)
    if (!bank.length) return void (currentStep.value = 'end')
    activityInfo.value = activity
    attempt.setQuestions(bank)
    currentStep.value = 'start'
    trackQuiz('ActivityPageView', activity)
  }

  const { submit: start, busy: starting } = useSubmit(async () => {
    if (!isLoaded) {
      await load()
      isLoaded = true
      prepare(next())
    }
    if (currentStep.value === 'end') return
    currentStep.value = 'testing'
    attempt.playQuestion()
  })

  function showResult({ activity, wins }: Score) {
    activityInfo.value = activity
    attempt.quizTotalNum.value = wins
    currentStep.value = 'result'
    ended(activity)
  }

  const { report, payout } = usePayout<Score, QuizResult>({
    game: QUIZ,
    send: sendScore,
    show: (score) => currentStep.value !== 'testing' && showResult(score),
  })

  function end(score: Score) {
    showResult(score)
    report(score)
  }

  // If the user must sign in again before the wins are reported, they are kept.
  keepDraft(
    'quiz',
    () =>
      currentStep.value === 'result' && !payout.data
        ? { activity: activityInfo.value!, wins: attempt.quizTotalNum.value }
        : undefined,
    end,
    { isLasting: true },
  )

  return {
    currentStep,
    activityStatus,
    activityInfo,
    attempt,
    payout,
    starting,
    start,

    closeAttempt() {
      const stay_duration = Math.floor((timeInFront() - startTime) / 1000)
      trackQuiz('ActivityPageLeave', activityInfo.value, { stay_duration })
      attempt.reset()
      const activity = next()
      if (activity) prepare(activity)
      else close()
    },

    /** `asksAgain`: asks the server whether there is another attempt. */
    restart(asksAgain = false) {
      attempt.reset()
      if (!shareId() && !asksAgain) return prepare(next() ?? activityInfo.value)
      isLoaded = false
      currentStep.value = 'start'
    },
  }
}
