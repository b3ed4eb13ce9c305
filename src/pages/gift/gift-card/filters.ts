import type { CardGoodsFilters } from '@/api/gift-cards'

/** The sorts and the stock filter exclude each other, so one value says which is on. */
export type Arrangement = '' | 'price-asc' | 'price-desc' | 'sales-desc' | 'sales-asc' | 'in-stock'

const CYCLES = {
  price: ['price-asc', 'price-desc'],
  sales: ['sales-desc', 'sales-asc'],
  stock: ['in-stock'],
} satisfies Record<string, Arrangement[]>

export type Control = keyof typeof CYCLES

/** A tap moves a control one step on, and off after its last step. */
export function afterTap(arrangement: Arrangement, control: Control): Arrangement {
  const cycle: Arrangement[] = CYCLES[control]
  return cycle[cycle.indexOf(arrangement) + 1] ?? ''
}

const FIELDS: Record<Arrangement, CardGoodsFilters> = {
  '': {},
  'price-asc': { columns: 'price_down', sortType: 1 },
  'price-desc': { columns: 'price_down', sortType: '0' },
  'sales-desc': { columns: 'sale_num', sortType: '0' },
  'sales-asc': { columns: 'sale_num', sortType: 1 },
  'in-stock': { ifAvailable: '0' },
}

export const CATEGORIES = [
  { value: 0, label: '全分类' },
  { value: 1, label: '实体卡' },
  { value: 2, label: '电子卡' },
] as const

export type Category = (typeof CATEGORIES)[number]['value']

export const filterFields = (category: Category, arrangement: Arrangement): CardGoodsFilters => ({
  ...(category !== 0 && { type: category }),
  ...FIELDS[arrangement],
})
