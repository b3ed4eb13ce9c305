import type { ObjectDirective } from 'vue'
import { watchScrollDirection } from '@/platform/sight'

type Buttons = Set<HTMLElement>

const ofPage = new WeakMap<Element, Buttons>()
const besides = new WeakMap<EventTarget, Buttons>()

const middleOf = ({ offsetTop, offsetHeight }: HTMLElement) => offsetTop + offsetHeight / 2

/** Moves the buttons half over the edge, or back. Several fold into the lowest one; a tap on that unfolds them. */
function moveAside(buttons: Buttons, isAside: boolean) {
  const places = [...buttons].map((button) => ({ button, middle: buttons.size > 1 ? middleOf(button) : 0 }))
  const lowest = Math.max(...places.map(({ middle }) => middle))
  for (const { button, middle } of places) {
    // Attributes, because Vue would overwrite a class.
    button.dataset.aside = isAside && middle < lowest ? 'folded' : String(isAside)
    button.style.setProperty('--to-lowest', `${lowest - middle}px`)
  }
}

function unfold(event: Event) {
  const buttons = besides.get(event.currentTarget!)!
  if (![...buttons].some(({ dataset }) => dataset.aside === 'folded')) return
  event.preventDefault()
  event.stopImmediatePropagation()
  moveAside(buttons, false)
}

function join(element: HTMLElement) {
  const page = element.closest('.page-view') ?? element
  let buttons = ofPage.get(page)
  if (!buttons) {
    const all: Buttons = (buttons = new Set())
    ofPage.set(page, all)
    watchScrollDirection(page, (isDown) => moveAside(all, isDown))
  }
  buttons.add(element)
  besides.set(element, buttons)
  element.dataset.aside = 'false'
  element.addEventListener('click', unfold, true)
}

function leave(element: HTMLElement) {
  besides.get(element)?.delete(element)
  delete element.dataset.aside
  element.removeEventListener('click', unfold, true)
}

/**
 * `v-makes-way` on a floating button: it slides half over the edge while the user scrolls down, so that it covers
 * nothing, and comes back when they scroll up. With the value `false` it doesn't move.
 */
export const vMakesWay: ObjectDirective<HTMLElement, boolean | undefined> = {
  mounted(element, { value }) {
    if (value !== false) join(element)
  },
  updated(element, { value, oldValue }) {
    if (value === oldValue) return
    leave(element)
    if (value !== false) join(element)
  },
  beforeUnmount: leave,
}
