import { reactive, ref, shallowRef } from 'vue'
import { attempt } from '@/api/errors'
import type { WateringResult } from '@/api/records/water-tree'
import { unwrap } from '@/api/request'
import { waterApi } from '@/api/water-tree'
import { currencyOf, skinType } from '@/components/paradise/skin'
import { useDelay } from '@/composables/delay'
import { showToast } from '@/platform/dialogs'
import { numberOf } from '@/utils/values'
import type { Game } from './game'
import { mustReplace, stageWinOf, type StageWin } from './results'

/** What the scene shows of a watering. */
export interface WateringFlags {
  /** Another watering can start. */
  wateroff: boolean
  /** The can pours. */
  watercss: boolean
  /** The drops fall. */
  waterdom: boolean
  /** The growth object wiggles; `movetree`: it can be made to. */
  treemove: boolean
  movetree: boolean
  /** The spent amount rises. */
  pluss: boolean
  /** The beast stands; else it shows how it was hit. */
  nianBeastShow: boolean
  /** The new stage is celebrated. */
  waterTreeImg: boolean
}

type Step = [at: number, change: Partial<WateringFlags>]

const FREE: Partial<WateringFlags> = { pluss: false, wateroff: true, watercss: false, treemove: false }
const RISE: Partial<WateringFlags> = { pluss: true, treemove: true, movetree: false }
const REST: Partial<WateringFlags> = { waterdom: false, movetree: true, nianBeastShow: true }

/** Milliseconds from the tap. */
const POURING: Step[] = [
  [1500, { waterdom: true }],
  [2000, RISE],
  [3500, REST],
  [4000, FREE],
]
const BLASTING: Step[] = [
  [0, { waterdom: true }],
  [1000, FREE],
  [1500, { nianBeastShow: false }],
  [2000, RISE],
  [3500, REST],
]
const SENT_AT = 2000
const CELEBRATION = 3000
const WIGGLE = 1000

/** The watering: its timeline, the request in the middle of it, and what it wins. */
export function useWatering(state: Game, { onReplace }: { onReplace: () => void }) {
  const { game, waterInfo, waterTemplate, fullLevel } = state
  const flags = reactive<WateringFlags>({
    wateroff: true,
    watercss: false,
    waterdom: false,
    treemove: false,
    movetree: true,
    pluss: false,
    nianBeastShow: true,
    waterTreeImg: false,
  })
  const plussNum = ref(0)
  /** Prizes of stages that wait to be shown; each belongs to its own watering. */
  const stageWins = shallowRef<StageWin[]>([])
  let isSending = false
  const delay = useDelay()

  function water() {
    const word = currencyOf(waterTemplate.value)
    if (fullLevel.value) return void showToast('宝箱已经打开啦，您已完成当前游戏！')
    const { waterUser } = game.data ?? {}
    if (waterUser && numberOf(waterUser.waterNum) <= 0) {
      return void showToast(`${word}不足，完成任务可获得更多${word}！`)
    }
    if (!flags.wateroff || isSending) return
    plussNum.value = 0
    Object.assign(flags, { watercss: true, wateroff: false })
    const sent = delay(SENT_AT).then(send)
    for (const [at, change] of skinType(waterTemplate.value) === '3' ? BLASTING : POURING) {
      // The can stays away until it is known what became of the watering.
      const due = at > SENT_AT && change === FREE ? Promise.all([delay(at), sent]) : delay(at)
      void due.then(() => Object.assign(flags, change))
    }
  }

  const stage = () => numberOf(game.data?.waterTree?.growthStage)

  async function celebrate() {
    flags.waterTreeImg = true
    await delay(CELEBRATION)
    flags.waterTreeImg = false
  }

  /** The stage before a watering without a response, until it is known what became of that. */
  let unclear: number | undefined

  /** Asks the server, and shows a stage that the watering has reached. Says whether it responded. */
  async function findOut() {
    if (unclear === undefined) return true
    if (!(await game.reload())) return false
    if (stage() > unclear) void findStagePrize()
    unclear = undefined
    return true
  }

  /** A second watering waits until it is known what became of this one. */
  async function send() {
    isSending = true
    const isKnown = await findOut()
    if (isKnown && !fullLevel.value) {
      const before = stage()
      const result = await attempt(unwrap(waterApi(waterInfo.value.id ?? '')))
      if (result) void apply(result)
      else {
        unclear = before
        await findOut()
      }
    }
    isSending = false
  }

  /** The response that named the new stage's prizes was lost, but the server has filed them. */
  async function findStagePrize() {
    await celebrate()
    void showToast('升级奖励已放入“我的奖品”')
  }

  async function apply(result: WateringResult) {
    plussNum.value = numberOf(result.wateredNum)
    const isStageUp = state.applyWatering(result)
    if (mustReplace(result)) onReplace()
    void game.reload()

    const win = stageWinOf(result, result.waterTree?.name ?? game.data?.waterTree?.name)
    await (isStageUp ? celebrate() : delay(CELEBRATION))
    if (win) stageWins.value = [...stageWins.value, win]
  }

  async function wiggle() {
    if (!flags.movetree) return
    Object.assign(flags, { treemove: true, movetree: false })
    await delay(WIGGLE)
    Object.assign(flags, { treemove: false, movetree: true })
  }

  const closeStageWin = () => void (stageWins.value = stageWins.value.slice(1))

  return { flags, plussNum, stageWins, closeStageWin, water, wiggle }
}
