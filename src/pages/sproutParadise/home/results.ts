import type { Id } from '@/api/records/result'
import type { GrowthState, WateringResult, WaterPrize } from '@/api/records/water-tree'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'

/** What one watering has won on the way to a new stage. */
export interface StageWin {
  gifts: WaterPrize[]
  /** The lottery in which the chance can be used. */
  drawPath?: Id
  finishNum: number
  stageName: string
}

/** The prizes of this watering; undefined if it has won none. */
export function stageWinOf(result: WateringResult, stageName = ''): StageWin | undefined {
  const gifts = isOn(result.isGive) || isOn(result.isDraw) ? listOf(result.givePrize) : []
  const drawPath = isOn(result.isDraw) && result.drawPath ? result.drawPath : undefined
  const finishNum = numberOf(result.finishNum)
  const isHidden = isOff(result.finishNum) || !(gifts.length || drawPath)
  return isHidden ? undefined : { gifts, drawPath, finishNum, stageName }
}

/** Whether the chosen prize has run out, so that the player must choose another. */
export const mustReplace = ({ isNeedReplace }: WateringResult) =>
  Boolean(isNeedReplace) && !isOff(isNeedReplace)

export const isBlindBox = (prize: Pick<WaterPrize, 'prizeType'> | undefined) =>
  String(prize?.prizeType) === '2'

/** The server writes "no final prize" in several ways. */
export function finalPrizeOf(prize: WaterPrize | string | null | undefined): WaterPrize | undefined {
  return prize && typeof prize === 'object' && Object.keys(prize).length ? prize : undefined
}

/** The progress of a game. Each watering changes it. */
export const progressOf = ({ waterTree, waterUser }: GrowthState = {}) => ({
  spent: numberOf(waterUser?.finsheNum),
  stage: numberOf(waterTree?.growthStage),
})
export type Progress = ReturnType<typeof progressOf>

/** Reconstructs a watering whose response was lost, from the game's progress; undefined if there was none. */
export function wateringSince(before: Progress, now: GrowthState): WateringResult | undefined {
  const { spent, stage } = progressOf(now)
  if (spent <= before.spent) return undefined
  return {
    surplusNum: now.waterUser?.waterNum,
    wateredNum: spent - before.spent,
    schedule: now.schedule,
    upgrade: Number(stage > before.stage),
    waterTree: now.waterTree,
    fullLevel: now.waterTree?.fullLevel,
    fullLevelPrize: now.fullLeavePrize,
  }
}
