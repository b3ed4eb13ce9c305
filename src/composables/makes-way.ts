import type { ObjectDirective } from 'vue'
import { watchScrollDirection } from '@/platform/sight'

const stops = new WeakMap<HTMLElement, () => void>()

/**
 * `v-makes-way` on a floating button: it slides half over the edge while the user reads on, so that nothing stays
 * covered, and comes back as he scrolls back.
 */
export const vMakesWay: ObjectDirective<HTMLElement> = {
  mounted(element) {
    // Attributes, because Vue writes the classes anew.
    element.dataset.aside = 'false'
    stops.set(
      element,
      watchScrollDirection(element, (isDown) => (element.dataset.aside = String(isDown))),
    )
  },
  beforeUnmount: (element) => stops.get(element)?.(),
}
