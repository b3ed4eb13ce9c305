/* The keys of the plate keyboard. A plate is a province, the letter of a city, and letters or digits. */

export type KeyBoardType = 'province' | 'city' | 'number' | 'last'

export const DELETE = '删除'
export const deleteKeys = [DELETE]

const rows = (...texts: string[]) => texts.map((text) => [...text])

// "I" and "O" would be taken for digits.
const LETTERS = ['QWERTYUP', 'ASDFGHJKL', 'ZXCVBNM']
const DIGITS = '1234567890'

const KEYS: Record<KeyBoardType, string[][]> = {
  province: rows('京津沪渝冀豫云辽黑', '湘皖鲁新苏浙赣鄂桂', '甘晋蒙陕吉闽贵粤', '青藏川宁琼使'),
  city: rows(...LETTERS),
  number: rows(DIGITS, ...LETTERS),
  /** The seventh character can say what the car is for. */
  last: rows('学警港澳领挂', DIGITS, ...LETTERS),
}

/** The delete key ends the last row. */
export const keysOf = (type: KeyBoardType) =>
  KEYS[type].map((row, index) => (index === KEYS[type].length - 1 ? [...row, DELETE] : row))

/** An embassy's plate names no city: digits follow at once. */
const EMBASSY = '使'

/** The keyboard for each cell. */
export function typeOfCell(cell: number, plate: string): KeyBoardType {
  if (cell === 0) return 'province'
  if (cell === 1 && !plate.startsWith(EMBASSY)) return 'city'
  return cell === 6 ? 'last' : 'number'
}
