/** What stands for the plate of a car without one. */
export const NO_PLATE = '无牌车'

/** "浙A·8F62K" */
export const plateNo = (plate?: string) =>
  !plate || plate === NO_PLATE ? plate : `${plate.slice(0, 2)}·${plate.slice(2)}`
