import '@/styles/lost-pictures.css'
import { watch } from 'vue'
import { onAppShow } from './launch'
import { refreshCount } from './pages/pull-down'
import { onStackChange } from './pages/stack'
import { afterNextFrame } from './sight'

/*
 * A bad line loses pictures, and a browser never asks for one again by itself. This does, for the whole app: when the
 * line is back, when the user returns to a page or refreshes it, and now and then meanwhile, since a phone without
 * reception may believe that it has a line. Until then a calm grey place stands in for the browser's sign.
 */

/** Milliseconds until the first try. Each further one waits three times as long: the picture may be gone for good. */
const FIRST_PAUSE = 3000

let pause = FIRST_PAUSE
let nextTry: ReturnType<typeof setTimeout> | undefined
/** The line has failed before. Until then there is nothing to look for. */
let isDoubtful = false

/** A picture of words leaves the words, in a size that fits into its place. */
function wordsOf({ alt }: HTMLImageElement) {
  if (!alt) return ''
  const picture = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  picture.innerHTML = `<text x="50%" y="50%" text-anchor="middle" dominant-baseline="central" fill="#6c6c76"
    style="font: min(13px, ${90 / alt.length}vw) sans-serif"></text>`
  picture.firstElementChild!.textContent = alt
  return `url("data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(picture))}")`
}

function lose(picture: HTMLImageElement) {
  isDoubtful = true
  picture.dataset.lost = ''
  picture.style.content = wordsOf(picture)
  nextTry ??= setTimeout(() => {
    pause *= 3
    tryAgain()
  }, pause)
}

function find(picture: HTMLImageElement) {
  if (picture.dataset.lost === undefined) return
  delete picture.dataset.lost
  picture.style.content = ''
  pause = FIRST_PAUSE
}

function reload(picture: HTMLImageElement) {
  const url = picture.getAttribute('src')!
  // Safari takes the same URL for no change.
  picture.removeAttribute('src')
  picture.setAttribute('src', url)
}

/** Covered pages have their turn when they come back. */
const onScreen = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(`${selector}:not(.covered *)`),
]

/** Nothing tells that a picture behind an element is lost. One that is there comes out of the browser's memory. */
function tryBackdrops() {
  const styles = onScreen('[style*="url("]').map(({ style }) => style.cssText)
  const urls = styles.flatMap((style) => [...style.matchAll(/url\("([^#"][^"]*)"\)/g)].map(([, url]) => url))
  for (const url of new Set(urls)) {
    const picture = new Image()
    picture.src = url
    if (picture.complete) continue
    picture.onload = () => {
      // Only another URL makes the browser look again.
      for (const { style } of onScreen(`[style*="${url}"]`))
        style.cssText = style.cssText.replaceAll(`"${url}"`, `"${url}#"`)
    }
  }
}

function tryAgain() {
  clearTimeout(nextTry)
  nextTry = undefined
  if (!isDoubtful) return
  for (const picture of onScreen<HTMLImageElement>('[data-lost][src]')) {
    // One that is on its way would have to start again.
    if (picture.complete) reload(picture)
  }
  tryBackdrops()
}

const isPicture = (target: EventTarget | null) => target instanceof HTMLImageElement

export function watchPictures() {
  document.addEventListener('error', ({ target }) => isPicture(target) && lose(target), true)
  document.addEventListener('load', ({ target }) => isPicture(target) && find(target), true)
  window.addEventListener('offline', () => (isDoubtful = true))
  window.addEventListener('online', () => {
    pause = FIRST_PAUSE
    tryAgain()
  })
  onAppShow(tryAgain)
  onStackChange(() => afterNextFrame(tryAgain))
  watch(refreshCount, tryAgain)
  // Those that seem to have been lost before this came.
  for (const picture of document.images) {
    if (picture.src && picture.complete && !picture.naturalWidth) reload(picture)
  }
}
