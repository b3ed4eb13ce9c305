/** The part of an element that its scrolling area shows, in px from the element's top. */
export interface Sight {
  top: number
  height: number
}

const due = new Set<() => void>()

/**
 * Runs a task before the next frame, once however often it is scheduled. All tasks of a frame run before Vue
 * patches the DOM, so none forces a layout.
 */
export function beforeNextFrame(task: () => void) {
  if (!due.size) requestAnimationFrame(runDue)
  due.add(task)
}

let isTurnTaken = false

/** Whether the asking task may do a costly step in this frame: only the first one may. */
export function takeTurn() {
  const isFree = !isTurnTaken
  isTurnTaken = true
  return isFree
}

function runDue() {
  const tasks = [...due]
  due.clear()
  isTurnTaken = false
  for (const task of tasks) task()
}

/** Runs a task once the user has seen what was rendered so far. */
export const afterNextFrame = (task: () => void) => void requestAnimationFrame(() => setTimeout(task))

/** Runs a task when the page has nothing better to do, or soon in any case. */
export function whenIdle(task: () => void) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(task, { timeout: 300 })
  else setTimeout(task, 50)
}

/** Runs a task once nothing has been scrolled for so many ms: for work that would make scrolling stutter. */
export function whenStill(task: () => void, pause: number) {
  let timer = setTimeout(run, pause)
  function postpone() {
    clearTimeout(timer)
    timer = setTimeout(run, pause)
  }
  function run() {
    document.removeEventListener('scroll', postpone, true)
    task()
  }
  document.addEventListener('scroll', postpone, true)
}

/** Whether measuring an element makes sense. A hidden one has no size, and a covered page would be laid out for it. */
export const canMeasure = (element: Element) =>
  !element.closest('.page-view.covered') && element.getClientRects().length > 0

/**
 * Calls the listener when the element's scroller scrolls, and when one of `ends` comes into view because content
 * above it resized. Returns `look` to measure, and `stop`.
 */
export function watchSight(element: Element, ends: Element[], notify: () => void) {
  const scroller = element.closest('[data-scroller]')
  if (!scroller) return { look: (): Sight => ({ top: 0, height: Infinity }), stop: () => {} }

  const look = (): Sight => ({
    top: scroller.getBoundingClientRect().top - element.getBoundingClientRect().top,
    height: scroller.clientHeight,
  })
  // The ends also leave the view when the page is covered, and measuring then would lay out a hidden page.
  const observer = new IntersectionObserver(
    (changes) => changes.some(({ isIntersecting }) => isIntersecting) && notify(),
    { root: scroller },
  )
  for (const end of ends) observer.observe(end)
  scroller.addEventListener('scroll', notify, { passive: true })
  const stop = () => {
    observer.disconnect()
    scroller.removeEventListener('scroll', notify)
  }
  return { look, stop }
}

/** Reports whether any part of an element is on screen, now and on every change. Returns a function that stops it. */
export function watchOnScreen(element: Element, notify: (isOnScreen: boolean) => void) {
  const observer = new IntersectionObserver((changes) => notify(changes.at(-1)!.isIntersecting))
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

/** Reports which way a page is scrolled, in whichever of its boxes, for as long as the page lives. */
export function watchScrollDirection(page: Element, notify: (isDown: boolean) => void) {
  const tops = new WeakMap<EventTarget, number>()
  const scrolled = ({ target }: Event) => {
    const { scrollTop } = target as Element
    const before = tops.get(target!) ?? 0
    tops.set(target!, scrollTop)
    if (scrollTop !== before) notify(scrollTop > before)
  }
  page.addEventListener('scroll', scrolled, { capture: true, passive: true })
}
