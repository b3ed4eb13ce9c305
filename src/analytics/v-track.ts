import type { Directive } from 'vue'

/** How the analytics SDK names a control when it reports a tap on it. */
export interface Tracking {
  id?: string | number
  name?: string
  content?: string
}

const ATTRIBUTES = [
  ['id', 'id'],
  ['name', 'data-name'],
  ['content', 'data-content'],
] as const

function write(element: Element, tracking?: Tracking, previous?: Tracking | null) {
  for (const [key, attribute] of ATTRIBUTES) {
    const value = tracking?.[key]
    if (value === previous?.[key]) continue
    if (value === undefined) element.removeAttribute(attribute)
    else element.setAttribute(attribute, String(value))
  }
}

/** `v-track="{ id, name, content }"` writes the attributes `id`, `data-name` and `data-content`. */
export const vTrack: Directive<Element, Tracking | undefined> = {
  beforeMount: (element, { value }) => write(element, value),
  updated: (element, { value, oldValue }) => write(element, value, oldValue),
}
