import { computed, ref, shallowRef, watch } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import { getGoldGameInfo, getUserGoldGame as submitGuess, type GoldGuessOption } from '@/api/activities'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { accepted } from '@/app/accepted'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { useStoreDay } from '@/composables/when-due'
import { onShow } from '@/platform/pages'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

const GAME = '金牌竞猜'
const GUESS = targets.medalGuess

const isSame = (one: GoldGuessOption, other?: GoldGuessOption) =>
  JSON.stringify(one) === JSON.stringify(other)

/** Today's game and the user's guess, which can't be changed once it is stored. */
export function useGoldMedal() {
  const myGuess = shallowRef<GoldGuessOption>()
  const showSuccess = ref(false)
  /** The day of an accepted guess. It counts as guessed, even if the server's record doesn't say so yet. */
  const guessedId = ref<Id>()

  const game = useLoader(() => unwrap(getGoldGameInfo()), {
    about: GUESS,
    onLoaded(record) {
      events.viewOnce()
      const picked = listOf(record.guessOption).find((option) => isSame(option, myGuess.value))
      myGuess.value = record.myGuess ?? picked
    },
  })
  /** The game on screen at the accepted guess. It stays there if it can't be loaded after that. */
  const confirmed = shallowRef<typeof game.data>()
  const record = computed(() => game.data ?? confirmed.value)
  const isLocked = computed(
    () =>
      record.value !== undefined && (Boolean(record.value.myGuess) || guessedId.value === record.value.id),
  )

  const { isOnTop } = useNavigation()
  const day = useStoreDay()
  let shownDay = day.value

  /** Each day has a game of its own, and nothing of the last one counts for it. */
  function followDay() {
    if (day.value === shownDay || !isOnTop()) return
    shownDay = day.value
    myGuess.value = undefined
    confirmed.value = undefined
    showSuccess.value = false
    void game.restart()
  }
  watch(day, followDay)
  onShow(followDay)

  const events = useActivityStay(GAME, () => ({ activity_name: GAME, activity_id: record.value?.id }))

  const { busy, submit } = useStep({
    on: GUESS,
    async send(guess: Parameters<typeof submitGuess>[0]) {
      confirmed.value = undefined
      await accepted(submitGuess(guess))
      return guess
    },
    said: '参与竞猜成功',
    done({ id }) {
      guessedId.value = id
      confirmed.value = game.data
      showSuccess.value = true
    },
  })

  async function confirm() {
    const guessOption = myGuess.value
    if (!checkForm({ failsIf: !guessOption, message: '请选择您竞猜的奖牌数' }) || !game.data) return
    events.click()
    await submit({ id: game.data.id, guessOption: guessOption! })
  }

  return { game, record, myGuess, isLocked, showSuccess, busy, confirm }
}
