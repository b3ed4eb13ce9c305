import type { Id } from '@/api/records/result'
import { readStorage, writeStorage } from '@/platform/storage'

/** A chance in a lottery, won with a new stage of the growth game. Only the response to the watering contains it. */
export interface WonDraw {
  key: number
  game: Id
  drawPath: Id
  finishNum: number
  stageName: string
}

const stored = () => readStorage('wonDraws') ?? []

/** Stores the chance until it is used or given up: the player may leave before it shows, and a draw may fail. */
export const keepDraw = (draw: WonDraw) => writeStorage('wonDraws', [...stored(), draw])

export const forgetDraw = (key?: number) =>
  writeStorage(
    'wonDraws',
    stored().filter((draw) => draw.key !== key),
  )

/** Removes the oldest chance in this lottery, after the server has drawn. */
export function spendDraw(lottery: Id) {
  const spent = stored().find(({ drawPath }) => String(drawPath) === String(lottery))
  if (spent) forgetDraw(spent.key)
}

export const isDrawKept = (key: number) => stored().some((draw) => draw.key === key)

export const keptDraws = (game: Id) => stored().filter((draw) => String(draw.game) === String(game))
