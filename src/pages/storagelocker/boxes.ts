import type { LockerRule } from '@/api/lockers'
import type { Amount } from '@/api/records/result'
import { getUrlParam } from '@/utils/query'

export interface BoxSize {
  /** What the server calls it. */
  cabinetType: string
  name: string
  measure: string
  priceOf: (rule?: LockerRule | null) => Amount | null | undefined
  picture: string
}

export const LARGE: BoxSize = {
  cabinetType: '1',
  name: '大柜',
  measure: '40cm×20cm',
  priceOf: (rule) => rule?.largePrice,
  picture: 'big',
}
export const MEDIUM: BoxSize = {
  cabinetType: '2',
  name: '中柜',
  measure: '20cm×20cm',
  priceOf: (rule) => rule?.mediumPrice,
  picture: 'middle',
}
export const SMALL: BoxSize = {
  cabinetType: '3',
  name: '小柜',
  measure: '10cm×20cm',
  priceOf: (rule) => rule?.smallPrice,
  picture: 'small',
}
export const SIZES = [LARGE, MEDIUM, SMALL]

export const sizeOf = (cabinetType?: Amount) => SIZES.find((size) => size.cabinetType === String(cabinetType))

/* The boxes of a group as they stand, column by column. */

/** The cell with the group's own screen. */
export const SCREEN = 'BOX0-1'

const column = (size: BoxSize, from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => {
    const text = String(from + index).padStart(3, '0')
    return { id: `BOX${text}`, text, size }
  })

export const COLUMNS = [
  column(SMALL, 1, 6),
  column(SMALL, 7, 12),
  column(LARGE, 13, 14),
  [{ id: SCREEN, text: '', size: LARGE }, ...column(LARGE, 15, 15)],
  column(MEDIUM, 16, 18),
  column(MEDIUM, 19, 21),
]

/** The number of the group whose code was scanned: the code holds the bare number, or a link with it. */
export const groupNumberIn = (code: string) => getUrlParam(code, 'equipmentNo') ?? code
