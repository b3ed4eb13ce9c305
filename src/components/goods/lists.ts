/** A long list in pieces that are drawn or left out together; `start` is the place of the first entry. */
export function batches<Entry>(list: readonly Entry[], size: number) {
  const starts = Array.from({ length: Math.ceil(list.length / size) }, (_batch, place) => place * size)
  return starts.map((start) => ({ start, entries: list.slice(start, start + size) }))
}
