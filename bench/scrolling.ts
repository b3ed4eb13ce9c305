/** A frame that takes longer than this many ms is seen as a stutter. */
const STUTTER = 50
const FIRST_SECOND = 1000

/** Scrolls on as a fling does until the list ends, and notes how long every frame took. */
export const scrollThrough = async () => {
  // In px a second: a hard fling.
  const speed = 7200
  const scroller = [...document.querySelectorAll('.page-view.on-top [data-scroller]')].findLast(
    (box) => box.scrollHeight > box.clientHeight,
  )!
  const frames: { at: number; took: number }[] = []
  const start = performance.now()
  let last = start
  let took = 0
  let still = 0
  // Further goods may be on their way at the end.
  while (still < 30) {
    const before = scroller.scrollTop
    scroller.scrollTop += Math.ceil((speed * took) / 1000)
    still = scroller.scrollTop === before ? still + 1 : 0
    const now = await new Promise<number>((next) => requestAnimationFrame(next))
    took = now - last
    frames.push({ at: now - start, took })
    last = now
  }
  return frames
}

/** The frames that stuttered after the first second. */
export function stutters(frames: { at: number; took: number }[]) {
  const slow = frames.filter(({ at, took }) => at > FIRST_SECOND && Math.round(took) > STUTTER)
  const longest = Math.max(...slow.map(({ took }) => took), 0)
  return `${slow.length} of ${frames.length}${longest ? `, longest ${Math.round(longest)} ms` : ''}`
}
