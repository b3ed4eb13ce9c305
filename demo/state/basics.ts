import { storeTime, type Moment } from '../../src/utils/date'

export { storeTime }

/** Amounts are numbers in yuan. This rounds away the noise of floating-point arithmetic. */
export const yuan = (amount: number) => Math.round(amount * 100) / 100

/** As the real store writes a price: "129", but "89.90". */
export const priceText = (amount: number) => (Number.isInteger(amount) ? String(amount) : amount.toFixed(2))

export const sum = <Entry>(entries: Entry[], amountOf: (entry: Entry) => number) =>
  yuan(entries.reduce((total, entry) => total + amountOf(entry), 0))

/** Splits an amount in proportion to the weights. The shares add up to the cent. */
export function spread(amount: number, weights: number[]) {
  let restAmount = amount
  let restWeight = sum(weights, Number)
  return weights.map((weight) => {
    const share = restWeight > 0 ? yuan((restAmount * weight) / restWeight) : 0
    restAmount = yuan(restAmount - share)
    restWeight = yuan(restWeight - weight)
    return share
  })
}

/** A time as the backend writes it; now by default. */
export const timeText = (time?: Moment) => storeTime(time).format('YYYY-MM-DD HH:mm:ss')

/** Seeds use relative times, so that the demo never goes stale. Negative days lie in the past. */
export const inDays = (days: number) => timeText(storeTime().add(days * 24, 'hour'))

/** Returns a function that hands out the ids following `last`. */
export function idsAfter(last: bigint | number) {
  let id = BigInt(last)
  return () => String(++id)
}

/** Keeps one value for each member, created on first use: `const of = perMember<Line[]>(() => [])`. */
export function perMember<Value>(create: () => Value) {
  const values = new Map<string, Value>()
  return ({ id }: { id: string }) => {
    if (!values.has(id)) values.set(id, create())
    return values.get(id)!
  }
}

/** Removes the matching entries in place. */
export function removeFrom<Entry>(list: Entry[], matches: (entry: Entry) => boolean) {
  list.splice(0, list.length, ...list.filter((entry) => !matches(entry)))
}
