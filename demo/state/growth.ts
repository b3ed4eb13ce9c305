import type { WaterPrize } from '@/api/records/water-tree'
import { perMember } from './basics'
import type { Member } from './members'
import type { Order } from './order-records'

/** What can be played for, and what a stage gives. `skuId` is ordered through checkout, `holds` is in a blind box. */
export interface Prize extends WaterPrize {
  id: string
  name: string
  prizeType: 1 | 2 | 3 | 4
  stock: number
  skuId?: string
  holds?: Prize
  /** Another player takes the last one after so many waterings. */
  goneAfter?: number
}

export interface Play {
  held: number
  spent: number
  chosen?: Prize
  /** Since the prize was chosen. */
  waterings: number
  /** The prizes that others took meanwhile. */
  gone: Set<string>
  /** What was won at full level. */
  won?: WaterPrize
  /** The day on which each task was last done. */
  done: Map<number, string>
  rains: Map<string, number>
  helpers: { member: Member; day: string }[]
  orders: { order: Order; reward: number }[]
}

const newPlay = (): Play => ({
  held: 100,
  spent: 0,
  waterings: 0,
  gone: new Set(),
  done: new Map(),
  rains: new Map(),
  helpers: [],
  orders: [],
})

/** How far each member is in each growth game. */
export function createGrowthPlays() {
  const all = perMember(() => new Map<string, Play>())

  return {
    all,

    of(member: Member, game: string): Play {
      const mine = all(member)
      if (!mine.has(game)) mine.set(game, newPlay())
      return mine.get(game)!
    },
  }
}
