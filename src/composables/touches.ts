import { beforeNextFrame } from '@/platform/sight'

export interface Point {
  x: number
  y: number
}

export const distanceOf = ([a, b]: readonly Point[]) => Math.hypot(b.x - a.x, b.y - a.y)

/** In radians, clockwise from the line that runs to the right. */
export const angleOf = ([a, b]: readonly Point[]) => Math.atan2(b.y - a.y, b.x - a.x)

interface TouchHandlers {
  /** A gesture begins with one finger, or with two; a second finger ends the gesture of the first. */
  started: (fingers: readonly Point[]) => void
  /** Called at most once per frame, with the same number of fingers as at the beginning. */
  moved: (fingers: readonly Point[]) => void
  /** A finger was lifted. The others have no effect until a new one touches the screen. */
  ended?: () => void
}

/**
 * Gestures of one and two fingers, or of a mouse, on an element with `touch-action: none`, such as a canvas. Points are
 * px from the element's corner.
 */
export function useTouches({ started, moved, ended }: TouchHandlers) {
  const fingers = new Map<number, Point>()
  /** The number of fingers of the running gesture; 0 while there is none. */
  let running = 0
  let hasMoved = false

  function pointOf(event: PointerEvent): Point {
    const { left, top } = (event.currentTarget as Element).getBoundingClientRect()
    return { x: event.clientX - left, y: event.clientY - top }
  }

  /** The moves since the last frame count as one. */
  function flush() {
    if (hasMoved && running === fingers.size) moved([...fingers.values()])
    hasMoved = false
  }

  function pointerdown(event: PointerEvent) {
    if (event.pointerType === 'mouse' && event.button !== 0) return
    flush()
    fingers.set(event.pointerId, pointOf(event))
    ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    running = fingers.size <= 2 ? fingers.size : 0
    if (running) started([...fingers.values()])
  }

  function pointermove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    fingers.set(event.pointerId, pointOf(event))
    hasMoved = true
    beforeNextFrame(flush)
  }

  function end(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    flush()
    fingers.delete(event.pointerId)
    if (running) ended?.()
    running = 0
  }

  return {
    pointerdown,
    pointermove,
    pointerup: end,
    pointercancel: end,
    // Otherwise the browser starts a fling, and swallows the next tap to stop it.
    touchmove: (event: TouchEvent) => event.cancelable && event.preventDefault(),
  }
}
