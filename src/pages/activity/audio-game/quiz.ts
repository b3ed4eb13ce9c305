import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import {
  getDongbeiPop,
  shareEnterDongBeiHua,
  submitDongBeiHuaAnswer,
  type AudioQuizActivity,
  type QuizResult,
} from '@/api/audio-quiz'
import { ReportedError } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { usePayout } from '@/components/games/payout'
import { keepOverLogin } from '@/composables/expired-login'
import { usePlayer } from '@/composables/player'
import { useSubmit } from '@/composables/submit'
import { createPlayer } from '@/platform/audio'
import { imgUrl } from '@/utils/pictures'
import { listOf } from '@/utils/values'
import { ActivityStatus, questionOf, QUIZ, readResponse, trackQuiz, type Question } from './activity'

type Step = 'start' | 'testing' | 'result' | 'end'

/** How long an answer's marks are seen before the game goes on. */
const MARKS_STAY = 1500

/** The recordings' names are the wrong way round. */
const SOUNDS = { right: 'live/dbh/failed-music.mp3', wrong: 'live/dbh/success-music.mp3' }

/** An attempt that has ended. */
interface Attempt {
  activity: AudioQuizActivity
  wins: number
}

const sendWins = ({ activity, wins }: Attempt) =>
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
  /** A shared activity; without one the current ones are played. */
  shareId: () => Id | undefined
  /** An attempt has ended. */
  ended: (activity: AudioQuizActivity) => void
  /** The user has closed the last activity. */
  close: () => void
}

/** The attempts of the quiz: their questions, answers and wins. */
export function useQuiz({ shareId, ended, close }: Options) {
  const startTime = Date.now()
  const currentStep = ref<Step>('start')
  const activityStatus = ref<number>(ActivityStatus.Init)
  /** Activities that have not been played yet. */
  let waiting: AudioQuizActivity[] = []
  let hasRequestedData = false

  const activityInfo = shallowRef<AudioQuizActivity>()
  const questions = shallowRef<Question[]>([])
  const currentIndex = ref(0)
  const currentQuestion = computed(() => questions.value.at(currentIndex.value))
  const selectedOption = ref<number>()
  const showCorrectAnswer = ref(false)
  const showContinueDialog = ref(false)
  const quizTotalNum = ref(0)

  const { isPlaying, play, stop } = usePlayer()
  const effects = createPlayer()
  onScopeDispose(effects.stop)

  /** The step that an answer has set. */
  let nextStep: ReturnType<typeof setTimeout> | undefined
  const cancelNextStep = () => clearTimeout(nextStep)
  onScopeDispose(cancelNextStep)

  function playQuestion() {
    const { audioResource } = currentQuestion.value ?? {}
    if (audioResource) play(audioResource)
  }

  function loadQuestions() {
    const next = waiting.shift()
    const bank = listOf(next?.audioQuestionBankList)
    if (!next || !bank.length) return void (currentStep.value = 'end')
    activityInfo.value = next
    questions.value = bank.map(questionOf)
    currentStep.value = 'start'
    trackQuiz('ActivityPageView', next)
  }

  async function fetchActivities() {
    const id = shareId()
    try {
      const response = await unwrap(id ? shareEnterDongBeiHua({ id }) : getDongbeiPop())
      const read = readResponse(response)
      waiting = read.waiting
      if (read.status !== undefined) activityStatus.value = read.status
      hasRequestedData = true
      loadQuestions()
    } catch (reason) {
      // Without a response the next tap asks again.
      if (reason instanceof ReportedError && reason.code !== undefined) {
        activityStatus.value = ActivityStatus.NoActivity
        currentStep.value = 'end'
      }
      throw reason
    }
  }

  const { submit: start, busy: starting } = useSubmit(async () => {
    if (!hasRequestedData) await fetchActivities()
    if (currentStep.value === 'end') return
    currentStep.value = 'testing'
    playQuestion()
  })

  function clearAnswer() {
    cancelNextStep()
    selectedOption.value = undefined
    showCorrectAnswer.value = false
    showContinueDialog.value = false
  }

  function resetAttempt() {
    clearAnswer()
    currentIndex.value = 0
    quizTotalNum.value = 0
    stop()
  }

  function showResult({ activity, wins }: Attempt) {
    activityInfo.value = activity
    quizTotalNum.value = wins
    currentStep.value = 'result'
    ended(activity)
  }

  const { report, payout } = usePayout<Attempt, QuizResult>({
    game: QUIZ,
    send: sendWins,
    show: (attempt) => currentStep.value !== 'testing' && showResult(attempt),
  })

  function endAttempt(attempt: Attempt) {
    showResult(attempt)
    report(attempt)
  }

  // Whoever must sign in again to report his wins still has them afterwards.
  keepOverLogin(
    'quiz',
    () =>
      currentStep.value === 'result' && !payout.data
        ? { activity: activityInfo.value!, wins: quizTotalNum.value }
        : undefined,
    endAttempt,
  )

  function continueQuiz() {
    clearAnswer()
    if (currentIndex.value + 1 < questions.value.length) {
      currentIndex.value++
      return playQuestion()
    }
    stop()
    endAttempt({ activity: activityInfo.value!, wins: quizTotalNum.value })
  }

  function answer(option: number) {
    if (selectedOption.value !== undefined) return
    selectedOption.value = option
    stop()
    const isRight = option === currentQuestion.value!.correctOption
    effects.play(imgUrl(isRight ? SOUNDS.right : SOUNDS.wrong))
    if (isRight) quizTotalNum.value++
    else showCorrectAnswer.value = true
    nextStep = setTimeout(isRight ? continueQuiz : () => (showContinueDialog.value = true), MARKS_STAY)
    trackQuiz('ActivityClick', activityInfo.value)
  }

  function closeAttempt() {
    const stay_duration = Math.floor((Date.now() - startTime) / 1000)
    trackQuiz('ActivityPageLeave', activityInfo.value, { stay_duration })
    resetAttempt()
    if (waiting.length) loadQuestions()
    else close()
  }

  /** Prepares the next attempt, which the start button begins. `asksAgain`: the server must say whether there is one. */
  function restart(asksAgain = false) {
    resetAttempt()
    if (shareId() || asksAgain) {
      hasRequestedData = false
      currentStep.value = 'start'
      return
    }
    if (!waiting.length) waiting.push(activityInfo.value!)
    loadQuestions()
  }

  return {
    currentStep,
    activityStatus,
    activityInfo,
    currentQuestion,
    selectedOption,
    showCorrectAnswer,
    showContinueDialog,
    quizTotalNum,
    payout,
    isPlaying,
    starting,
    start,
    playQuestion,
    answer,
    continueQuiz,
    closeAttempt,
    restart,
  }
}
