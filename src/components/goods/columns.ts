import type { GoodsSpu } from '@/api/records/goods'
import type { SwiperItem, WaterfallEntry } from './records'

export interface Placed {
  goods: GoodsSpu
  /** 1 to 10 for the first ten goods. */
  rank?: number
}

export const RANKED = 10

export const isSwiper = (entry: WaterfallEntry | undefined): entry is SwiperItem =>
  entry !== undefined && 'type' in entry && entry.type === 'swiper'

/**
 * A waterfall's list over its columns: two on a phone, three on a tablet. A swiper takes the first place of the
 * first.
 */
export function spread(list: readonly WaterfallEntry[], isPhone: boolean, from = 0): Placed[][] {
  const before = isSwiper(list[0]) ? 1 : 0
  const columns: Placed[][] = isPhone ? [[], []] : [[], [], []]
  list.forEach((entry, index) => {
    if (index < from || isSwiper(entry)) return
    const rank = index + 1 - before
    columns[columnOf(index, isPhone)].push({ goods: entry, rank: rank <= RANKED ? rank : undefined })
  })
  return columns
}

function columnOf(index: number, isPhone: boolean) {
  if (!isPhone && index % 3 === 0) return 0
  if (isPhone) return index % 2
  return index % 2 === 1 ? 1 : 2
}

/** Columns may differ by this many px, about a card. */
const UNEVEN = 303

/** Moves the last card of the longest column under the shortest, if they are uneven and that brings them closer. */
export function moveLastCard<Card>(columns: Card[][], heights: number[], cardHeight: number) {
  const from = heights.indexOf(Math.max(...heights))
  const to = heights.indexOf(Math.min(...heights))
  if (heights[from] - heights[to] <= Math.max(UNEVEN, cardHeight)) return columns
  return columns.map((column, side) => {
    if (side === from) return column.slice(0, -1)
    return side === to ? [...column, columns[from].at(-1)!] : column
  })
}
