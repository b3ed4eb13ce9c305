import { listOf, numberOf } from '@/utils/values'
import type { NavButtonValue } from './value'

const ON_PADS = { perRow: 10, rows: 1 }
const PER_ROW = 4

const countOf = (text: number | string | undefined, plain: number) =>
  numberOf(text) >= 1 ? Math.floor(numberOf(text)) : plain

const cut = <Entry>(list: Entry[], size: number) =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, part) =>
    list.slice(part * size, (part + 1) * size),
  )

/** The icons by page and row. */
export function gridOf(value: NavButtonValue, isPhone: boolean) {
  const { perRow, rows } = isPhone
    ? { perRow: countOf(value.rowNum, PER_ROW), rows: countOf(value.swipeRowNum, 1) }
    : ON_PADS
  return { perRow, pages: cut(cut(listOf(value.navButtons), perRow), rows) }
}
