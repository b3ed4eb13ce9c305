import { reactive, ref, shallowRef, watch } from 'vue'
import { ReportedError } from '@/api/errors'
import type { WateringResult } from '@/api/records/water-tree'
import { unwrap } from '@/api/request'
import { waterApi } from '@/api/water-tree'
import { forgetDraw, keepDraw, keptDraws } from '@/components/games/won-draws'
import { currencyOf, skinType } from '@/components/paradise/skin'
import { useDelay } from '@/composables/delay'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { stepState, whenOver } from '@/store/steps'
import { targets } from '@/store/targets'
import { isOn, numberOf } from '@/utils/values'
import type { Entry } from './entry'
import type { Game } from './game'
import { mustReplace, progressOf, stageWinOf, wateringSince, type StageWin } from './results'

/** The states of the scene during a watering. */
export interface WateringFlags {
  /** Whether another watering can start. */
  wateroff: boolean
  /** Whether the can is pouring. */
  watercss: boolean
  /** Whether the animation is over, but there is no response yet. */
  waits: boolean
  /** Whether drops are falling. */
  waterdom: boolean
  /** `treemove`: the growth object wiggles. `movetree`: a tap can make it wiggle. */
  treemove: boolean
  movetree: boolean
  /** Whether the spent amount is rising. */
  pluss: boolean
  /** Whether the beast stands. Otherwise it shows how it was hit. */
  nianBeastShow: boolean
  /** Whether a new stage is being celebrated. */
  waterTreeImg: boolean
}

type Change = [at: number, change: Partial<WateringFlags>]

const FREE: Partial<WateringFlags> = { pluss: false, wateroff: true, watercss: false, treemove: false }
const RISE: Partial<WateringFlags> = { pluss: true, treemove: true, movetree: false }
const REST: Partial<WateringFlags> = { waterdom: false, movetree: true, nianBeastShow: true }

/** Milliseconds from the tap. */
const POURING: Change[] = [
  [1500, { waterdom: true }],
  [2000, RISE],
  [3500, REST],
  [4000, FREE],
]
const BLASTING: Change[] = [
  [0, { waterdom: true }],
  [1000, FREE],
  [1500, { nianBeastShow: false }],
  [2000, RISE],
  [3500, REST],
]
const SENT_AT = 2000
const LATE = 4000
const CELEBRATION = 3000
const WIGGLE = 1000

interface Watered {
  result: WateringResult
  /** The key of the prizes that it has won. */
  key: number
  /** Whether the response was lost, and the result was reconstructed from the game. */
  isFound?: boolean
}

/** The message after a lost response: the prizes of the new stage are unknown here, but the server has saved them. */
const stageReached = ({ waterTree }: WateringResult) =>
  `已升级到${waterTree?.name ?? '新'}阶段，如有奖励，请到“我的奖品”查看`

/** The watering: its timeline, the request in the middle of it, and what it wins. */
export function useWatering(state: Game, { id }: Entry, { onReplace }: { onReplace: () => void }) {
  const { game, waterInfo, waterTemplate, fullLevel } = state
  const flags = reactive<WateringFlags>({
    wateroff: true,
    watercss: false,
    waits: false,
    waterdom: false,
    treemove: false,
    movetree: true,
    pluss: false,
    nianBeastShow: true,
    waterTreeImg: false,
  })
  const plussNum = ref(0)
  /** The prizes that still have to be shown, one entry for each watering. */
  const stageWins = shallowRef<(StageWin & { key: number })[]>([])
  /** The keys of the prizes that this page has shown, or is about to show. */
  const known = new Set<number>()
  const delay = useDelay()

  const target = targets.watering(id ?? 'current')
  const { busy, unclear, submit } = useStep({
    on: target,
    note: () => progressOf(game.data),
    // Another phone may have watered since the game was read for the screen.
    before: async () => progressOf((await state.fetchState()) ?? game.data),
    async send(): Promise<Watered> {
      const game = waterInfo.value.id ?? ''
      const result = await unwrap(waterApi(game))
      // An empty response: the step then finds the result in the game itself.
      if (!result) throw new ReportedError('A watering without its result')
      const key = Math.random()
      known.add(key)
      const win = winOf(result)
      if (win?.drawPath) {
        const { drawPath, finishNum, stageName } = win
        keepDraw({ key, game, drawPath, finishNum, stageName })
      }
      return { result, key }
    },
    async find({ note: shown, before = shown }) {
      const now = await state.fetchState()
      const result = now && wateringSince(before, now)
      return result && { result, key: Math.random(), isFound: true }
    },
    done: (watered) => void show(watered),
    said({ result }) {
      if (winOf(result)?.drawPath) return '升级获得抽奖机会一次，请到“青禾乐园”查看'
      return isOn(result.upgrade) ? stageReached(result) : '游戏进度已更新'
    },
  })
  watch(busy, (isBusy) => isBusy || (flags.waits = false))

  const isOut = () => numberOf(game.data?.waterUser?.waterNum ?? 1) <= 0

  async function send() {
    // The beast can be hit again before the first response. That may end the game, or use up the last ammunition.
    while (stepState(target) === 'pending') await whenOver(target, 'pending')
    if (!unclear.value && (fullLevel.value || isOut())) return
    await submit()
    if (!unclear.value) void game.reload()
  }

  function water() {
    if (unclear.value) {
      flags.waits = true
      return void send()
    }
    const word = currencyOf(waterTemplate.value)
    if (fullLevel.value) return void showToast('宝箱已经打开啦，您已完成当前游戏！')
    if (isOut()) return void showToast(`${word}不足，完成任务可获得更多${word}！`)
    if (!flags.wateroff || flags.waits) return
    plussNum.value = 0
    Object.assign(flags, { watercss: true, wateroff: false })
    void delay(SENT_AT).then(send)
    void delay(LATE).then(() => (flags.waits = busy.value))
    for (const [at, change] of skinType(waterTemplate.value) === '3' ? BLASTING : POURING) {
      void delay(at).then(() => Object.assign(flags, change))
    }
  }

  async function celebrate() {
    flags.waterTreeImg = true
    await delay(CELEBRATION)
    flags.waterTreeImg = false
  }

  const winOf = (result: WateringResult) =>
    stageWinOf(result, result.waterTree?.name ?? game.data?.waterTree?.name)

  async function show({ result, key, isFound }: Watered) {
    plussNum.value = numberOf(result.wateredNum)
    const isStageUp = state.applyWatering(result)
    if (mustReplace(result)) onReplace()

    const win = winOf(result)
    await (isStageUp ? celebrate() : delay(CELEBRATION))
    if (win) stageWins.value = [...stageWins.value, { ...win, key }]
    if (isFound && isStageUp) void showToast(stageReached(result))
  }

  async function wiggle() {
    if (!flags.movetree) return
    Object.assign(flags, { treemove: true, movetree: false })
    await delay(WIGGLE)
    Object.assign(flags, { treemove: false, movetree: true })
  }

  /** Also shows the draws that were won on an earlier visit. */
  watch(
    () => game.data,
    () => {
      const unseen = keptDraws(waterInfo.value.id ?? '').filter(({ key }) => !known.has(key))
      unseen.forEach(({ key }) => known.add(key))
      if (unseen.length)
        stageWins.value = [...stageWins.value, ...unseen.map((draw) => ({ ...draw, gifts: [] }))]
    },
  )

  function closeStageWin() {
    const [seen, ...others] = stageWins.value
    stageWins.value = others
    if (seen.drawPath) forgetDraw(seen.key)
  }

  return { flags, plussNum, stageWins, closeStageWin, water, wiggle }
}
