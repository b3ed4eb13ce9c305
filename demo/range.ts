const RANGE = /^bytes=(\d*)-(\d*)$/

/** The part of a file that a request asks for, with its status and headers. Safari plays no video without. */
export function rangeOf(data: Buffer, asked: string | undefined) {
  const [, from, to] = RANGE.exec(asked ?? '') ?? []
  if (!from && !to) return { status: 200, headers: { 'Accept-Ranges': 'bytes' }, part: data }

  const last = data.length - 1
  // Without a start, the end counts from the file's end.
  const start = from ? Number(from) : Math.max(0, data.length - Number(to))
  const end = from && to ? Math.min(Number(to), last) : last
  if (start > end) return { status: 416, headers: { 'Content-Range': `bytes */${data.length}` } }
  return {
    status: 206,
    headers: { 'Accept-Ranges': 'bytes', 'Content-Range': `bytes ${start}-${end}/${data.length}` },
    part: data.subarray(start, end + 1),
  }
}
