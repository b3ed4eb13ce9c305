import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { AudioQuestion } from '@/api/audio-quiz'
import { usePlayer } from '@/composables/player'
import { createPlayer } from '@/platform/audio'
import { imgUrl } from '@/utils/pictures'
import { questionOf, type Question } from './activity'

/** How many ms the marks of a right or wrong answer show before the game goes on. */
const MARKS_STAY = 1500

/** The names of the two sound files are swapped on the server. */
const SOUNDS = { right: 'live/dbh/failed-music.mp3', wrong: 'live/dbh/success-music.mp3' }

interface Options {
  onAnswer: () => void
  /** Called after the last question. */
  onEnd: (wins: number) => void
}

/** One attempt: its questions in turn, with their recordings, and the answers. */
export function useAttempt({ onAnswer, onEnd }: Options) {
  const questions = shallowRef<Question[]>([])
  const currentIndex = ref(0)
  const currentQuestion = computed(() => questions.value.at(currentIndex.value))
  const selectedOption = ref<number>()
  const showCorrectAnswer = ref(false)
  const showContinueDialog = ref(false)
  /** The number of right answers. */
  const quizTotalNum = ref(0)

  const { isPlaying, play, stop } = usePlayer()
  const effects = createPlayer()
  onScopeDispose(effects.stop)

  /** The timer of the next question or screen. */
  let nextStep: ReturnType<typeof setTimeout> | undefined
  const cancelNextStep = () => clearTimeout(nextStep)
  onScopeDispose(cancelNextStep)

  function playQuestion() {
    const { audioResource } = currentQuestion.value ?? {}
    if (audioResource) play(audioResource)
  }

  function clearAnswer() {
    cancelNextStep()
    selectedOption.value = undefined
    showCorrectAnswer.value = false
    showContinueDialog.value = false
  }

  function continueQuiz() {
    clearAnswer()
    if (currentIndex.value + 1 < questions.value.length) {
      currentIndex.value++
      return playQuestion()
    }
    stop()
    onEnd(quizTotalNum.value)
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
    onAnswer()
  }

  return {
    currentQuestion,
    selectedOption,
    showCorrectAnswer,
    showContinueDialog,
    quizTotalNum,
    isPlaying,
    playQuestion,
    answer,
    continueQuiz,

    setQuestions: (bank: AudioQuestion[]) => void (questions.value = bank.map(questionOf)),

    reset() {
      clearAnswer()
      currentIndex.value = 0
      quizTotalNum.value = 0
      stop()
    },
  }
}

export type Attempt = ReturnType<typeof useAttempt>
