import type { ObjectDirective } from 'vue'
import { watchScrollDirection } from '@/platform/sight'

type Buttons = Set<HTMLElement>

const ofPage = new WeakMap<Element, Buttons>()
const besides = new WeakMap<EventTarget, Buttons>()

/** Those that are only half on the screen all the time. */
const resting = new WeakSet<HTMLElement>()

const middleOf = ({ offsetTop, offsetHeight }: HTMLElement) => offsetTop + offsetHeight / 2

/** Several fold into the lowest one, from which a tap unfolds them. */
function moveAside(buttons: Buttons, isAside: boolean) {
  const places = [...buttons].map((button) => ({ button, middle: buttons.size > 1 ? middleOf(button) : 0 }))
  const lowest = Math.max(...places.map(({ middle }) => middle))
  for (const { button, middle } of places) {
    // Attributes, because Vue writes the classes anew.
    button.dataset.aside = isAside && middle < lowest ? 'folded' : String(isAside || resting.has(button))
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

function join(element: HTMLElement, rests = false) {
  const page = element.closest('.page-view') ?? element
  let buttons = ofPage.get(page)
  if (!buttons) {
    const all: Buttons = (buttons = new Set())
    ofPage.set(page, all)
    watchScrollDirection(page, (isDown) => moveAside(all, isDown))
  }
  buttons.add(element)
  besides.set(element, buttons)
  if (rests) resting.add(element)
  element.dataset.aside = String(rests)
  element.addEventListener('click', unfold, true)
}

function leave(element: HTMLElement) {
  besides.get(element)?.delete(element)
  delete element.dataset.aside
  element.removeEventListener('click', unfold, true)
}

/**
 * `v-makes-way` on a floating button: it slides half over the edge while the user reads on, so that nothing stays
 * covered, and comes back as he scrolls back. With `v-makes-way.rests` it stays at the edge: for a picture that may float
 * over the controls of any page. With the value `false` it stays in its place.
 */
export const vMakesWay: ObjectDirective<HTMLElement, boolean | undefined, 'rests'> = {
  mounted(element, { modifiers, value }) {
    if (value !== false) join(element, modifiers.rests)
  },
  updated(element, { modifiers, value, oldValue }) {
    if (value === oldValue) return
    leave(element)
    if (value !== false) join(element, modifiers.rests)
  },
  beforeUnmount: leave,
}
