/** The list cut into pages of `size` entries. The last one may be shorter. */
export const pagesOf = <Entry>(list: readonly Entry[], size: number) =>
  Array.from({ length: Math.ceil(list.length / size) }, (_page, index) =>
    list.slice(index * size, (index + 1) * size),
  )
