import type { Id } from '@/api/records/result'
import { readStorage, writeStorage } from '@/platform/storage'

/** The chance of a lottery that a new stage of the growth game has given. Only the watering's response tells of it. */
export interface WonDraw {
  key: number
  game: Id
  drawPath: Id
  finishNum: number
  stageName: string
}

const stored = () => readStorage('wonDraws') ?? []

/** Keeps it until the player has drawn, or has given it up: the player may leave before it shows, and a draw may fail. */
export const keepDraw = (draw: WonDraw) => writeStorage('wonDraws', [...stored(), draw])

export const forgetDraw = (key?: number) =>
  writeStorage(
    'wonDraws',
    stored().filter((draw) => draw.key !== key),
  )

/** The server has drawn in this lottery, which uses up the oldest chance there. */
export function spendDraw(lottery: Id) {
  const spent = stored().find(({ drawPath }) => String(drawPath) === String(lottery))
  if (spent) forgetDraw(spent.key)
}

export const isDrawKept = (key: number) => stored().some((draw) => draw.key === key)

export const keptDraws = (game: Id) => stored().filter((draw) => String(draw.game) === String(game))
