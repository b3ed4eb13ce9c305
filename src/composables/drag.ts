import { ref } from 'vue'

/** Px that a finger may wander and still be tapping. */
const TAP = 6

export interface Dragged {
  /** In px, to the right. */
  distance: number
  /** Px a millisecond, of the last stretch. */
  speed: number
}

/**
 * A finger or mouse that draws an element sideways; its `listeners` go on the element, which needs the style
 * `touch-action: pan-y`. What was drawn is not tapped.
 */
export function useDrag(started: () => void, ended: (dragged: Dragged) => void) {
  /** Nothing while nobody draws. */
  const distance = ref<number>()
  let down: PointerEvent | undefined
  let recent: PointerEvent[] = []
  let wasDrawn = false

  function pointerdown(event: PointerEvent) {
    if (!event.isPrimary || event.button !== 0) return
    down = event
    recent = [event]
    wasDrawn = false
  }

  function pointermove(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId || !event.buttons) return
    const aside = event.clientX - down.clientX
    if (distance.value === undefined) {
      if (Math.abs(aside) < Math.max(TAP, Math.abs(event.clientY - down.clientY))) return
      ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
      wasDrawn = true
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
    // A move that the browser took over was not meant for this element.
    ended(event.type === 'pointerup' ? { distance: distance.value, speed } : { distance: 0, speed: 0 })
    distance.value = undefined
  }

  const listeners = {
    pointerdown,
    pointermove,
    pointerup: end,
    pointercancel: end,
    // Or the browser would go on flinging nothing, and take the next tap for stopping that.
    touchmove: (event: Event) => distance.value !== undefined && event.cancelable && event.preventDefault(),
    dragstart: (event: Event) => event.preventDefault(),
    clickCapture(event: Event) {
      if (wasDrawn) event.stopPropagation()
      wasDrawn = false
    },
  }
  return { distance, listeners }
}
