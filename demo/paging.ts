type Count = string | number

/** One page of a list in the mall's dialect: `current`, `size` and `records`, each record as `view` makes it. */
export function pageOf<Entry, View = Entry>(
  entries: Entry[],
  { current = 1, size = 10, searchCount }: { current?: Count; size?: Count; searchCount?: string },
  view = (entry: Entry) => entry as unknown as View,
) {
  const start = (Number(current) - 1) * Number(size)
  return {
    records: entries.slice(start, start + Number(size)).map((entry) => view(entry)),
    total: searchCount === 'false' ? 0 : entries.length,
    current: Number(current),
  }
}

/** One page in the stores' dialect: `pageNo`, `pageSize` and `datalist`. Takes a query or a body. */
export function dataPageOf<Entry>(entries: Entry[], { pageNo = 1, pageSize = 10 }: Record<string, unknown>) {
  return {
    datalist: pageOf(entries, { current: Number(pageNo), size: Number(pageSize) }).records,
    rowsCount: entries.length,
    pageCount: Math.ceil(entries.length / Number(pageSize)),
  }
}
