import type { Ref } from 'vue'
import { beforeNextFrame } from '@/platform/sight'

/** A release from this many px on switches the tab. Beyond it a downward pull gets heavier. */
const THRESHOLD = 80
const RETURN_DELAY = 100
/** The first px say little about where a finger goes, and an iPhone reports each of them. */
const SLOP = 8

export interface Ways {
  /** A pull down leads to the previous tab, a pull up to the next. */
  down: boolean
  up: boolean
}

/** The pane's displacement after the finger has moved by `distance` px. Moves back toward rest are not damped. */
export function displaced(offset: number, distance: number, { down, up }: Ways) {
  const damping = offset * distance < 0 ? 1 : offset <= THRESHOLD ? 0.7 : 0.2
  const next = Math.round(offset + distance * damping)
  return Math.min(down ? Infinity : 0, Math.max(up ? -Infinity : 0, next))
}

/** By how many tabs a release at this displacement moves. */
export const stepAt = (offset: number) => (Math.abs(offset) >= THRESHOLD ? -Math.sign(offset) : 0)

interface Pane {
  scroller: Readonly<Ref<HTMLElement | null>>
  /** What follows the finger. Its style is written directly, so that a move renders no component. */
  moved: Readonly<Ref<HTMLElement | null>>
  neighbours: () => Ways
  onSwitch: (step: number) => void
}

/** Pulls a pane past its top or its end to the neighbouring tab. Any other drag scrolls as usual. */
export function usePullSwitch({ scroller, moved, neighbours, onSwitch }: Pane) {
  let last: Touch | undefined
  let ways: Ways
  let isPulling = false
  let offset = 0

  const render = () => moved.value?.style.setProperty('transform', offset ? `translateY(${offset}px)` : '')

  function touchstart({ changedTouches }: TouchEvent) {
    if (isPulling) return
    const { scrollTop, scrollHeight, clientHeight } = scroller.value!
    const { down, up } = neighbours()
    ways = { down: down && scrollTop <= 0, up: up && scrollTop + clientHeight >= scrollHeight - 1 }
    last = changedTouches[0]
  }

  function touchmove(event: TouchEvent) {
    if (!last) return
    const [touch] = event.touches
    const distance = touch.pageY - last.pageY
    const sideways = Math.abs(touch.pageX - last.pageX)
    // A pull is taken from the browser at its first move. An iPhone may scroll by itself after one that was left to it.
    isPulling ||= Math.abs(distance) > sideways && (distance > 0 ? ways.down : ways.up)
    if (!isPulling && Math.max(Math.abs(distance), sideways) < SLOP) return
    last = isPulling ? touch : undefined
    if (!isPulling) return
    if (event.cancelable) event.preventDefault()
    // A swipe may begin the wrong way, too. The browser no longer scrolls the list then.
    const list = scroller.value!
    const { scrollTop } = list
    if (!offset) list.scrollTop -= distance
    if (Math.abs(list.scrollTop - scrollTop) >= 1) return
    moved.value?.classList.add('pulled')
    offset = displaced(offset, distance, ways)
    beforeNextFrame(render)
  }

  function release({ type }: TouchEvent) {
    const step = type === 'touchend' ? stepAt(offset) : 0
    last = undefined
    isPulling = false
    offset = 0
    if (step) onSwitch(step)
    setTimeout(() => {
      moved.value?.classList.remove('pulled')
      beforeNextFrame(render)
    }, RETURN_DELAY)
  }

  return { touchstartPassive: touchstart, touchmove, touchend: release, touchcancel: release }
}
