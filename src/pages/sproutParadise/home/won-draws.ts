import type { Id } from '@/api/records/result'
import { readStorage, writeStorage } from '@/platform/storage'

/** The chance of a lottery that a new stage has given. Only the watering's response tells of it. */
export interface WonDraw {
  key: number
  game: Id
  drawPath: Id
  finishNum: number
  stageName: string
}

const stored = () => readStorage('wonDraws') ?? []

/** Keeps it until the player has seen it: he may leave before it shows. */
export const keepDraw = (draw: WonDraw) => writeStorage('wonDraws', [...stored(), draw])

export const forgetDraw = (key?: number) =>
  writeStorage(
    'wonDraws',
    stored().filter((draw) => draw.key !== key),
  )

export const keptDraws = (game: Id) => stored().filter((draw) => String(draw.game) === String(game))
