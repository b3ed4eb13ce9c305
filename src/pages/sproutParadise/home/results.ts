import type { Id } from '@/api/records/result'
import type { WateringResult, WaterPrize } from '@/api/records/water-tree'
import { isOn, listOf, numberOf } from '@/utils/values'

/** What one watering has won on the way to a new stage. */
export interface StageWin {
  gifts: WaterPrize[]
  /** The lottery of its chance. */
  drawPath?: Id
  finishNum: number
  stageName: string
}

/** The prize that belongs to this very watering; undefined if it won nothing. */
export function stageWinOf(result: WateringResult, stageName = ''): StageWin | undefined {
  const gifts = isOn(result.isGive) || isOn(result.isDraw) ? listOf(result.givePrize) : []
  const drawPath = isOn(result.isDraw) && result.drawPath ? result.drawPath : undefined
  const finishNum = numberOf(result.finishNum)
  return finishNum && (gifts.length || drawPath) ? { gifts, drawPath, finishNum, stageName } : undefined
}

/** The chosen prize has run out. Only the number 0 says that it has not. */
export const mustReplace = ({ isNeedReplace }: WateringResult) => (isNeedReplace ?? 0) !== 0

/** The server writes "no final prize" in several ways. */
export function finalPrizeOf(prize: WaterPrize | string | null | undefined): WaterPrize | undefined {
  return prize && typeof prize === 'object' && Object.keys(prize).length ? prize : undefined
}
