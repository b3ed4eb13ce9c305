/** The part of an element that its scrolling area shows, in px from the element's top. */
export interface Sight {
  top: number
  height: number
}

const due = new Set<() => void>()

/**
 * Runs a task before the next frame is drawn, once however often it is asked for. All tasks of a frame run before
 * the page changes by any of them, so that none has to wait for the page to be laid out anew.
 */
export function beforeNextFrame(task: () => void) {
  if (!due.size) requestAnimationFrame(runDue)
  due.add(task)
}

function runDue() {
  const tasks = [...due]
  due.clear()
  for (const task of tasks) task()
}

/** Runs a task once the user has seen what was drawn so far. */
export const afterNextFrame = (task: () => void) => void requestAnimationFrame(() => setTimeout(task))

/** Runs a task when the page has nothing better to do, or soon in any case. */
export function whenIdle(task: () => void) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(task, { timeout: 300 })
  else setTimeout(task, 50)
}

/**
 * Tells what is seen of an element, now and as it is scrolled, and when one of its `ends` comes into sight because
 * something above it grew or shrank. Answers with how to ask in between, and how to stop.
 */
export function watchSight(element: Element, ends: Element[], heard: () => void) {
  const scroller = element.closest('[data-scroller]')
  if (!scroller) return { look: (): Sight => ({ top: 0, height: Infinity }), stop: () => {} }

  const look = (): Sight => ({
    top: scroller.getBoundingClientRect().top - element.getBoundingClientRect().top,
    height: scroller.clientHeight,
  })
  const observer = new IntersectionObserver(heard, { root: scroller })
  for (const end of ends) observer.observe(end)
  scroller.addEventListener('scroll', heard, { passive: true })
  const stop = () => {
    observer.disconnect()
    scroller.removeEventListener('scroll', heard)
  }
  return { look, stop }
}

/** Tells whether any of an element is on screen, now and whenever that changes. Answers with how to stop. */
export function watchOnScreen(element: Element, heard: (isOnScreen: boolean) => void) {
  const observer = new IntersectionObserver((changes) => heard(changes.at(-1)!.isIntersecting))
  observer.observe(element)
  return () => observer.disconnect()
}

/** Moves a row that scrolls sideways until one of its items stands in its middle. */
export function centreInRow(item: Element | null | undefined) {
  const row = item?.parentElement
  if (!row) return
  const middleOf = (element: Element) => element.getBoundingClientRect().left + element.clientWidth / 2
  row.scrollBy({ left: middleOf(item) - middleOf(row), behavior: 'smooth' })
}

/** Reports whether an element is within `distance` px of what its scroller shows, now and on every change. */
export function watchNear(element: Element, distance: number, listener: (isNear: boolean) => void) {
  const observer = new IntersectionObserver((changes) => listener(changes.at(-1)!.isIntersecting), {
    root: element.closest('[data-scroller]'),
    rootMargin: `${distance}px 0px`,
  })
  observer.observe(element)
  return () => observer.disconnect()
}
