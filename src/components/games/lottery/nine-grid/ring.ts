/* The way of the light around the nine cells, clockwise. The one in the middle is never lit. */

export const CENTRE = 4
const RING = [0, 1, 2, 5, 8, 7, 6, 3]

/** Begins with cell 0. */
export const nextCell = (cell: number | undefined) => RING[(RING.indexOf(cell ?? -1) + 1) % RING.length]

/** The cell of a slot: the prizes fill the cells in reading order and leave the middle out. */
export const cellOf = (slot: number) => (slot < CENTRE ? slot : slot + 1)

/** The first four rounds are fast. After them the light slows down, and stops when it comes to its target. */
export const FAST_STEPS = 32
const FIRST_STEPS = 4

/** Milliseconds until the step that follows. */
export function pauseAfter(step: number) {
  if (step >= FAST_STEPS) return 300
  return step < FIRST_STEPS ? 100 : 50
}
