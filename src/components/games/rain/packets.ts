import type { RainCatch, RainInfo, RainPrize } from '@/api/rain'
import type { Id } from '@/api/records/result'
import { isOn, numberOf } from '@/utils/values'

/** `x` and `y` are its top left corner in the falling strip, in rpx. */
export interface FallingPacket {
  id: number
  x: number
  y: number
  /** The text on the opened packet. */
  text: string
  /** This packet doesn't count in the result. */
  isEmpty: boolean
}

/** It holds a prize, points or nothing. */
interface Content extends Pick<FallingPacket, 'text' | 'isEmpty'> {
  prize?: Id
  point?: number
}

export type Packet = Content & FallingPacket

/* Lengths in rpx. */
export const STRIP_WIDTH = 667
export const PACKET_WIDTH = 136
const PACKET_ROOM = 250
const MARGIN = 10
const COLUMNS = 3
/** Packets a second in each column. */
const RATE = 1.8

export const durationOf = (info: RainInfo) =>
  numberOf(info.gameDurationSeconds) > 0 ? numberOf(info.gameDurationSeconds) : 10

function filler(info: RainInfo): Content {
  if (!isOn(info.guaranteedPrizeType)) return { text: '空的 ～', isEmpty: true }
  const min = numberOf(info.guaranteedPrizeMin) || 1
  const max = Math.max(min, numberOf(info.guaranteedPrizeMax) || 10)
  const point = min + Math.floor(Math.random() * (max - min + 1))
  return { text: `${point}积分`, isEmpty: false, point }
}

function shuffle<Entry>(list: Entry[]) {
  for (let index = list.length - 1; index > 0; index--) {
    const other = Math.floor(Math.random() * (index + 1))
    ;[list[index], list[other]] = [list[other], list[index]]
  }
  return list
}

/** The packets of one game, scattered over a strip of the returned height. */
export function buildRain(info: RainInfo, prizes: RainPrize[]) {
  const count = Math.floor(durationOf(info) * RATE * COLUMNS)
  const contents = prizes.map(({ name = '', prizeDistributionId }): Content => ({
    text: name,
    isEmpty: false,
    prize: prizeDistributionId,
  }))
  while (contents.length < count) contents.push(filler(info))

  const columnWidth = STRIP_WIDTH / COLUMNS
  const filled: number[] = Array(COLUMNS).fill(0)
  const packets = shuffle(contents)
    .slice(0, count)
    .map((content, id): Packet => {
      const column = filled.indexOf(Math.min(...filled))
      const x = column * columnWidth + MARGIN + Math.random() * (columnWidth - PACKET_WIDTH - 2 * MARGIN)
      const y = filled[column] + 50 + 100 * Math.random()
      filled[column] = y + PACKET_ROOM
      return { ...content, id, x, y }
    })
  return { packets, height: Math.max(...filled) }
}

/** What the server is told about the opened packets, given in the order of their opening. */
export const catchOf = (opened: Packet[], actId: Id | undefined): RainCatch => ({
  point: opened.reduce((sum, { point = 0 }) => sum + point, 0),
  prizeDistributionIds: opened.flatMap(({ prize }) => (prize && prize !== '0' ? prize : [])),
  actId,
})
