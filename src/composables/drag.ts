import { ref } from 'vue'

/** How far a finger may move, in px, and still count as a tap. */
const TAP = 6

export interface Dragged {
  /** In px, to the right. */
  distance: number
  /** In px per millisecond, at the end of the drag. */
  speed: number
}

/**
 * A horizontal drag by finger or mouse. Put `listeners` on an element with `touch-action: pan-y`. The click after a
 * drag is suppressed.
 */
export function useDrag(started: () => void, ended: (dragged: Dragged) => void) {
  /** Undefined while no drag is running. */
  const distance = ref<number>()
  let down: PointerEvent | undefined
  let recent: PointerEvent[] = []
  let wasDragged = false

  function pointerdown(event: PointerEvent) {
    if (!event.isPrimary || event.button !== 0) return
    down = event
    recent = [event]
    wasDragged = false
  }

  function pointermove(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId || !event.buttons) return
    const aside = event.clientX - down.clientX
    if (distance.value === undefined) {
      if (Math.abs(aside) < Math.max(TAP, Math.abs(event.clientY - down.clientY))) return
      ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
      wasDragged = true
      started()
    }
    distance.value = aside
    recent = [...recent.slice(-3), event]
  }

  function end(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId) return
    down = undefined
    if (distance.value === undefined) return
    const speed = (event.clientX - recent[0].clientX) / (event.timeStamp - recent[0].timeStamp || 1)
    // A cancelled pointer means that the browser took the gesture over.
    ended(event.type === 'pointerup' ? { distance: distance.value, speed } : { distance: 0, speed: 0 })
    distance.value = undefined
  }

  const listeners = {
    pointerdown,
    pointermove,
    pointerup: end,
    pointercancel: end,
    // Otherwise the browser starts a fling, and swallows the next tap to stop it.
    touchmove: (event: Event) => distance.value !== undefined && event.cancelable && event.preventDefault(),
    dragstart: (event: Event) => event.preventDefault(),
    clickCapture(event: Event) {
      if (wasDragged) event.stopPropagation()
      wasDragged = false
    },
  }
  return { distance, listeners }
}
