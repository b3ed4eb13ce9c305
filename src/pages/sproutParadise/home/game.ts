import { promiseTimeout } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import type {
  GrowthState,
  RedPacketTask,
  TaskReward,
  WateringResult,
  WaterTemplate,
} from '@/api/records/water-tree'
import { unwrap } from '@/api/request'
import { waterTreeApi } from '@/api/water-tree'
import { keepSkin } from '@/components/paradise/skin'
import { useDelay } from '@/composables/delay'
import { useLatest } from '@/composables/latest'
import { useLoader, type Loader } from '@/composables/loader'
import { targets } from '@/store/targets'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'
import { loadQuery, type Entry } from './entry'
import { finalPrizeOf, progressOf } from './results'

const BAR_MOVES_AFTER = 3000
const BOX_SHOWS_AFTER = 3500
const CATCHES_UP_AFTER = 2000

/** The result of opening a friend's link. */
interface Help {
  helpState: number
  selectPrizeState: number
}

/** The game as the server knows it, and what its responses put on the screen. */
export function useGame(entry: Entry) {
  const waterTemplate = shallowRef<WaterTemplate>({})
  const isSelectPrize = ref(false)
  const help = shallowRef<Help>()
  const scanned = shallowRef<TaskReward>()
  const prizeUsers = shallowRef<{ blessContent: string }[]>([])
  /** False after the first watering: then the lines about winners aren't restarted any more. */
  const barrageLock = ref(true)
  const schedule = ref(0)
  const isPrizeBoxShuow = ref(false)
  /** The record of the red-envelope game that is open. Later responses don't change it. */
  const redEnvelope = shallowRef<{ info?: RedPacketTask }>()
  let fristRedEnvelopeRain = true

  const delay = useDelay()
  const begin = useLatest()

  async function fetchState(): Promise<GrowthState | undefined> {
    const state = await unwrap(waterTreeApi(loadQuery(entry)))
    entry.shareUserId = undefined
    if (!state || !Object.keys(state).length) return undefined
    if (state.waterTemplate) {
      waterTemplate.value = state.waterTemplate
      keepSkin(state.waterTemplate)
    }
    keepResults(state)
    // What a response leaves out stays as it was.
    const { waterInfo, waterTree, waterUser } = game.data ?? {}
    return {
      ...state,
      waterInfo: state.waterInfo ?? waterInfo,
      waterTree: state.waterTree ?? waterTree,
      waterUser: state.waterUser ?? waterUser,
    }
  }

  /** Whether a response is outdated: it may lack what the server has just confirmed. */
  let isBehind = (_state: GrowthState) => false

  async function fetchGame() {
    const state = await fetchState()
    if (!state || !isBehind(state)) return state
    isBehind = () => false
    await promiseTimeout(CATCHES_UP_AFTER)
    return fetchState()
  }

  /** Keeps the results of a link. Only one response contains them, so they count even if a newer load has begun. */
  function keepResults(state: GrowthState) {
    if (isOn(state.isHelpBox)) {
      help.value ??= { helpState: Number(state.isHelp), selectPrizeState: Number(isOn(state.isSelectPrize)) }
    }
    if (isOn(state.isScanCode)) {
      scanned.value = {
        giveWaterNum: state.scanCodeWaterNum,
        tomorrowWaterNum: state.scanCodeTomorrowWaterNum,
      }
    }
  }

  const game: Loader<GrowthState> = useLoader(fetchGame, {
    loadOn: 'demand',
    about: () => targets.gamePrize(waterInfo.value.id),
    onLoaded,
  })

  const waterInfo = computed(() => game.data?.waterInfo ?? {})
  const fullLevel = computed(() => isOn(game.data?.waterTree?.fullLevel))
  const fullLevelPrize = computed(() => finalPrizeOf(game.data?.fullLeavePrize))

  function onLoaded(state: GrowthState) {
    const isNewest = begin()
    const mustChoose = isOn(state.isSelectPrize)
    if (!help.value) isSelectPrize.value = mustChoose

    if (!mustChoose && barrageLock.value) {
      prizeUsers.value = listOf(state.prizeUsers)
        .filter(({ prizeName }) => prizeName)
        .map(({ nickname, prizeName }) => ({
          blessContent: `${nickname ?? ''} 完成游戏兑换 ${prizeName} 一件`,
        }))
    }

    void delay(BAR_MOVES_AFTER).then(() => isNewest() && (schedule.value = numberOf(state.schedule)))
    if (fullLevel.value && fullLevelPrize.value) {
      void delay(BOX_SHOWS_AFTER).then(() => (isPrizeBoxShuow.value = true))
    }

    // Without a game left, the server refuses what was caught.
    const hasRain = state.redPacket && !isOff(state.redPacket.currentNum)
    if (!mustChoose && fristRedEnvelopeRain && hasRain) openRedEnvelope()
  }

  function openRedEnvelope() {
    fristRedEnvelopeRain = false
    redEnvelope.value = { info: game.data?.redPacket ?? undefined }
  }

  /** Shows a watering's result at once, until the next response comes. */
  function applyWatering(result: WateringResult) {
    begin()
    barrageLock.value = false
    schedule.value = numberOf(result.schedule)
    const spent = progressOf(game.data).spent + numberOf(result.wateredNum)
    isBehind = (state) => progressOf(state).spent < spent
    const { waterUser, waterTree, fullLeavePrize } = game.data ?? {}
    const isStageUp = isOn(result.upgrade) && Boolean(result.waterTree)
    // If the page was loaded again meanwhile, it gets the result from the server.
    if (!game.data) return isStageUp
    game.data = {
      ...game.data,
      waterUser: { ...waterUser, waterNum: result.surplusNum },
      waterTree: { ...(isStageUp ? result.waterTree : waterTree), fullLevel: result.fullLevel },
      fullLeavePrize: result.fullLevelPrize ?? fullLeavePrize,
    }
    return isStageUp
  }

  function prizeChosen() {
    isSelectPrize.value = false
    isBehind = (state) => isOn(state.isSelectPrize)
  }

  /** The friend has closed the result. The argument says whether they still have to choose a prize. */
  function closeHelp(selectPrizeState: number) {
    help.value = undefined
    isSelectPrize.value = isOn(selectPrizeState)
  }

  return {
    game,
    fetchState,
    waterInfo,
    waterTemplate,
    fullLevel,
    fullLevelPrize,
    isSelectPrize,
    prizeChosen,
    help,
    closeHelp,
    scanned,
    prizeUsers,
    barrageLock,
    schedule,
    isPrizeBoxShuow,
    redEnvelope,
    openRedEnvelope,
    applyWatering,
  }
}

export type Game = ReturnType<typeof useGame>
