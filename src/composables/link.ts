import type { Directive } from 'vue'

/** `false`: no link. A text: the link's name for screen readers, which otherwise read its content. */
type Link = string | boolean | undefined

function write(element: HTMLElement, link: Link) {
  const isLink = link !== false
  element.toggleAttribute('data-link', isLink)
  if (isLink) {
    element.setAttribute('role', 'link')
    element.tabIndex = 0
  } else {
    element.removeAttribute('role')
    element.removeAttribute('tabindex')
  }
  if (typeof link === 'string') element.ariaLabel = link
}

function pressed(event: KeyboardEvent) {
  const element = event.currentTarget as HTMLElement
  if (event.key === 'Enter' && event.target === element && 'link' in element.dataset) element.click()
}

/** `v-link` on a card or tile that opens something at a tap: screen readers and keyboards can open it too. */
export const vLink: Directive<HTMLElement, Link> = {
  beforeMount(element, { value }) {
    write(element, value)
    element.addEventListener('keydown', pressed)
  },
  updated(element, { value, oldValue }) {
    if (value !== oldValue) write(element, value)
  },
}
