import type { SortItem } from '@/components/goods/SortBar.vue'

type Order = 'asc' | 'desc'

interface Control {
  label: string
  /** Its tracking name. */
  name: string
  column?: string
  /** What taps step through; after the last one, nothing is chosen. */
  orders: Order[]
}

const CONTROLS = {
  multiple: { label: '综合', name: '综合排序', orders: ['desc'] },
  sales: { label: '销量', name: '销量排序', column: 'sale_num', orders: ['desc', 'asc'] },
  createTime: { label: '新品', name: '新品', column: 'create_time', orders: ['desc'] },
  price: { label: '价格', name: '价格排序', column: 'price_down', orders: ['asc', 'desc'] },
  inventoryState: { label: '仅看有货', name: '仅看有货', column: 'create_time', orders: ['desc'] },
} satisfies Record<string, Control>

export type SortKey = keyof typeof CONTROLS
/** At most one control is chosen: the in-stock filter and the sorts exclude each other. */
export type Sort = { key: SortKey; order: Order } | undefined

const controls: Record<SortKey, Control> = CONTROLS

export const PLAIN_SORT: Sort = { key: 'multiple', order: 'desc' }

export function nextSort(sort: Sort, key: SortKey): Sort {
  if (key === 'multiple') return PLAIN_SORT
  const { orders } = controls[key]
  const order = orders.at(sort?.key === key ? orders.indexOf(sort.order) + 1 : 0)
  return order && { key, order }
}

export function sortQuery(sort: Sort) {
  const column = (sort && controls[sort.key].column) ?? ''
  return {
    ascs: sort?.order === 'asc' ? column : '',
    descs: sort?.order === 'desc' ? column : '',
    ...(sort?.key === 'inventoryState' && { inventoryState: '0' }),
  }
}

export const sortItems = (sort: Sort) =>
  (Object.keys(controls) as SortKey[]).map((key): SortItem<SortKey> => {
    const { label, name, orders } = controls[key]
    const order = sort?.key === key ? sort.order : ''
    return {
      key,
      label,
      active: order !== '',
      order: orders.length > 1 ? order : undefined,
      track: { id: 'sortHandle', name, content: name },
    }
  })
