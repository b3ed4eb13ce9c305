import type { RedPacketTask } from '@/api/records/water-tree'
import type { EnvelopeCatch } from '@/api/water-tree'
import { PACKET_WIDTH, STRIP_WIDTH, type FallingPacket } from '@/components/games/rain/packets'
import { numberOf } from '@/utils/values'

export interface Envelope extends FallingPacket {
  prizeType: '道具' | '积分' | '空的'
  prize: number
}

const COLUMNS = 3
/** Rpx. */
const ROW = 400

export const secondsOf = (task: RedPacketTask) => Math.floor(numberOf(task.browseTime)) || 30

/** The envelopes of one game: one row a second, with no more of the currency than the task allows. */
export function buildEnvelopes(task: RedPacketTask) {
  const rows = secondsOf(task)
  const points = numberOf(task.packExceedLimit)
  const column = STRIP_WIDTH / COLUMNS
  let propsLeft = numberOf(task.packUpperLimit)

  const packets = Array.from({ length: rows * COLUMNS }, (_, id): Envelope => {
    const place = {
      id,
      x: (id % COLUMNS) * column + Math.random() * (column - PACKET_WIDTH),
      y: ROW * Math.floor(id / COLUMNS) + 70 * Math.random(),
    }
    if (propsLeft > 0 && Math.random() < 0.5) {
      propsLeft--
      return { ...place, prizeType: '道具', prize: 1, text: '+ 1', isEmpty: false }
    }
    return points > 0
      ? { ...place, prizeType: '积分', prize: points, text: `+ ${points} 积分`, isEmpty: false }
      : { ...place, prizeType: '空的', prize: 0, text: '空的 ～', isEmpty: true }
  })
  return { packets, height: rows * ROW }
}

/** What the server is told about the opened ones. */
export function catchOf(opened: Envelope[], taskId: RedPacketTask['id']): EnvelopeCatch {
  const of = (type: Envelope['prizeType']) => opened.filter(({ prizeType }) => prizeType === type)
  return {
    taskId,
    redPacket: of('道具').length,
    points: of('积分').reduce((sum, { prize }) => sum + prize, 0),
  }
}
