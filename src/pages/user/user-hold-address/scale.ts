/** The map's scale by the distance to the nearest point, in units of five metres. */
const SCALES: [below: number, scale: number][] = [
  [10, 19],
  [20, 18],
  [50, 16],
  [100, 15],
  [200, 14],
  [500, 13],
  [1000, 12],
  [2000, 11],
  [5000, 10],
  [10000, 9],
  [20000, 8],
  [50000, 7],
  [100000, 5],
  [200000, 4],
  [500000, 3],
  [1000000, 2],
  [10000000, 1],
  [100000000, 0],
]

const UNITS_PER_KILOMETRE = 200

/** The scale that shows a position together with a point so many kilometres away; undefined without a distance. */
export const scaleFor = (distance: number | undefined) =>
  SCALES.find(([below]) => Number(distance) * UNITS_PER_KILOMETRE < below)?.[1]
