import type { GoodsSpu } from '@/api/records/goods'
import type { SwiperItem, WaterfallEntry } from './records'

export interface Placed {
  goods: GoodsSpu
  /** 1 to 10 for the first ten goods. */
  rank?: number
}

const RANKED = 10

export const isSwiper = (entry: WaterfallEntry | undefined): entry is SwiperItem =>
  entry !== undefined && 'type' in entry && entry.type === 'swiper'

/** A waterfall's list over its columns: two on a phone, three on a pad. A swiper takes the first place of the first. */
export function spread(list: readonly WaterfallEntry[], isPhone: boolean): Placed[][] {
  const before = isSwiper(list[0]) ? 1 : 0
  const columns: Placed[][] = isPhone ? [[], []] : [[], [], []]
  list.forEach((entry, index) => {
    if (isSwiper(entry)) return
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

/** The last goods of the first column, moved one by one under the second, which was shorter. */
export function balance([first, second, ...rest]: Placed[][], moved: number) {
  if (!moved) return [first, second, ...rest]
  return [first.slice(0, -moved), [...second, ...first.slice(-moved).reverse()], ...rest]
}
