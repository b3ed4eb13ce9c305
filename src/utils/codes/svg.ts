interface Grid {
  /** The units of the path, across and down. */
  columns: number
  rows: number
  /** The picture's natural size in px. */
  width: number
  height: number
}

/** The data URL of a black path on white, which stretches to whatever box shows it. */
export function svgUrl(path: string, { columns, rows, width, height }: Grid) {
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" ` +
    `viewBox="0 0 ${columns} ${rows}" preserveAspectRatio="none">` +
    `<rect width="100%" height="100%" fill="#fff"/><path d="${path}"/></svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
