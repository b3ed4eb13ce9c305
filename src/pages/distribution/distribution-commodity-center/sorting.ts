export type SortKey = 'default' | 'sales' | 'price' | 'commission'

/** How the goods are sorted: the lit item, and the columns that the server sorts by. */
export interface Sorting {
  /** None when the price was tapped a third time. */
  key?: SortKey
  ascs: string
  descs: string
}

export const BY_DEFAULT: Sorting = { key: 'default', ascs: '', descs: 'goods_spu.update_time' }

const PRICE = 'goods_spu.price_down'

/** The sorting after a tap on an item. The price goes from falling to rising to none. */
export function sortedBy(key: SortKey, { ascs, descs }: Sorting, { isMine }: { isMine: boolean }): Sorting {
  switch (key) {
    case 'default':
      return BY_DEFAULT
    case 'sales':
      return { key, ascs: '', descs: 'goods_spu.sale_num' }
    case 'commission':
      return { key, ascs: '', descs: isMine ? 'distributionCommissionNum' : 'rebate_amt' }
    case 'price':
      if (descs === PRICE) return { key, ascs: PRICE, descs: '' }
      if (ascs === PRICE) return { ascs: '', descs: '' }
      return { key, ascs: '', descs: PRICE }
  }
}
