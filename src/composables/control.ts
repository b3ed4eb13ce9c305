import type { Directive } from 'vue'

function pressed(event: KeyboardEvent) {
  const element = event.currentTarget as HTMLElement
  if (event.target !== element || !['Enter', ' '].includes(event.key)) return
  event.preventDefault() // Otherwise the page scrolls.
  element.click()
}

/** `v-control` on a card that is a checkbox or a radio as a whole: keyboards can reach and press it too. */
export const vControl: Directive<HTMLElement> = {
  beforeMount(element) {
    element.tabIndex = 0
    element.addEventListener('keydown', pressed)
  },
}
