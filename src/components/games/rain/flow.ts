import { ref, shallowRef, watch } from 'vue'
import { attempt } from '@/api/errors'
import type { RainPop } from '@/api/pop-ups'
import { finish, getlotteries, type RainCatch, type RainPrize, type RainResult } from '@/api/rain'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { listOf } from '@/utils/values'
import { usePayout } from '../payout'

/** "prizes" is the list of what the user has won, which shows when they can't play. */
type Step = 'invitation' | 'count-down' | 'game' | 'result' | 'prizes'

/** The rain's code in the list of prizes. */
export const RAIN = '2'

/** The steps of the rain. A new record never interrupts a game, from its count-down to its result. */
export function useRainFlow(value: () => RainPop) {
  const rain = shallowRef(value())
  const firstStep = () => (rain.value.isPop ? 'invitation' : 'prizes')
  const step = ref<Step>(firstStep())
  /** The prizes that fall in this game; undefined until they have come. */
  const prizeData = shallowRef<RainPrize[]>()
  const lotteries = shallowRef<RainCatch>()
  const begin = useLatest()
  let isCountedDown = false

  const isPlaying = () => step.value === 'count-down' || step.value === 'game'

  watch(value, (record) => {
    if (isPlaying() || step.value === 'result') return
    rain.value = record
    step.value = firstStep()
  })

  function startWhenReady() {
    if (step.value === 'count-down' && isCountedDown && prizeData.value) step.value = 'game'
  }

  async function join() {
    if (step.value !== 'invitation') return
    const isLatest = begin()
    isCountedDown = false
    prizeData.value = undefined
    step.value = 'count-down'
    const prizes = await attempt(unwrap(getlotteries({ id: rain.value.redPacketRainInfo?.id })).then(listOf))
    if (!isLatest()) return
    prizeData.value = prizes
    if (prizes) startWhenReady()
    else step.value = 'invitation'
  }

  function countedDown() {
    isCountedDown = true
    startWhenReady()
  }

  function showResult(caught: RainCatch) {
    lotteries.value = caught
    step.value = 'result'
  }

  const { report, payout } = usePayout<RainCatch, RainResult>({
    game: RAIN,
    send: (caught) => unwrap(finish(caught)),
    show: (caught) => isPlaying() || showResult(caught),
  })

  function endGame(caught: RainCatch) {
    showResult(caught)
    report(caught)
  }

  function drawAgain(dayDrawNum: number) {
    rain.value = { ...rain.value, dayDrawNum }
    step.value = 'invitation'
  }

  return { rain, step, prizeData, lotteries, payout, join, countedDown, endGame, drawAgain }
}
