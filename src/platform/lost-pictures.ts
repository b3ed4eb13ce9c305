import '@/styles/lost-pictures.css'
import { watch } from 'vue'
import { arrived, isAwaited } from './arrival'
import { onAppShow } from './launch'
import { refreshCount } from './pages/pull-down'
import { holdStill } from './pages/scroller'
import { onStackChange } from './pages/stack'
import { afterNextFrame } from './sight'

/*
 * On a bad connection pictures fail to load, and a browser never tries again by itself. This does, for the whole app:
 * when the connection is back, when the user returns to a page or refreshes it, and now and then in between, since a
 * phone without reception may report a connection. Until then a grey area replaces the browser's broken-picture icon.
 */

/** Milliseconds until the first retry. Each further one waits three times as long: the picture may not exist. */
const FIRST_PAUSE = 3000

let pause = FIRST_PAUSE
let nextTry: ReturnType<typeof setTimeout> | undefined
/** Whether the connection has failed in this run. Until then nothing is retried. */
let isDoubtful = false

/** A lost picture shows its `alt` text instead, in a size that fits and in the colour of the text around it. */
function wordsOf(picture: HTMLImageElement) {
  const { alt } = picture
  if (!alt) return ''
  const { color } = getComputedStyle(picture)
  const words = alt.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg"><text x="50%" y="50%" text-anchor="middle"
    dominant-baseline="central" fill="${color}" style="font: min(13px, ${90 / alt.length}vw) sans-serif">${words}</text></svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(drawing)}")`
}

function tryLater() {
  isDoubtful = true
  nextTry ??= setTimeout(() => {
    pause *= 3
    tryAgain()
  }, pause)
}

function lose(picture: HTMLImageElement) {
  picture.dataset.lost = ''
  picture.style.content = wordsOf(picture)
  picture.style.setProperty('--letters', String(picture.alt.length))
  tryLater()
}

function find(picture: HTMLImageElement) {
  if (picture.dataset.lost === undefined) return
  holdStill()
  delete picture.dataset.lost
  picture.style.content = ''
  pause = FIRST_PAUSE
}

function reload(picture: HTMLImageElement) {
  const url = picture.getAttribute('src')!
  // Safari ignores the same URL unless the attribute is removed first.
  picture.removeAttribute('src')
  picture.setAttribute('src', url)
}

/** Elements on covered pages are left out; they are retried when their page shows again. */
const onScreen = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(`${selector}:not(.covered *)`),
]

/** The background pictures that were loaded again. */
const reloaded = new Set<string>()

/** The URL by which a background is there. A render would otherwise bring back the one that failed. */
export const currentUrl = (url: string) => (reloaded.has(url) ? `${url}#` : url)

/** Browsers don't report a failed background picture, so it is loaded again. Most come out of the memory cache. */
function tryBackdrop(url: string) {
  const picture = new Image()
  picture.src = url
  if (picture.complete && !isAwaited(url)) return
  picture.onerror = tryLater
  picture.onload = () => {
    reloaded.add(url)
    // The browser only loads it again if the URL differs, so a "#" is added. Its page may have been covered meanwhile.
    for (const { style } of document.querySelectorAll<HTMLElement>(`[style*="${url}"]`))
      style.cssText = style.cssText.replaceAll(`"${url}"`, `"${url}#"`)
    arrived.add(url)
  }
}

function tryBackdrops() {
  const styles = onScreen('[style*="url("]').map(({ style }) => style.cssText)
  const urls = styles.flatMap((style) => [...style.matchAll(/url\("([^#"][^"]*)"\)/g)].map(([, url]) => url))
  new Set(urls).forEach(tryBackdrop)
}

function tryAgain() {
  clearTimeout(nextTry)
  nextTry = undefined
  if (!isDoubtful) return
  for (const picture of onScreen<HTMLImageElement>('[data-lost][src]')) {
    // A picture that is still loading would have to start again.
    if (picture.complete) reload(picture)
  }
  tryBackdrops()
}

/** The background pictures so far; undefined until `watchPictures` is called. */
let backdrops: Set<string> | undefined

/** Finds out whether a new background picture has failed, once it has had its time. */
export function expectBackdrop(url: string) {
  if (!backdrops || backdrops.has(url)) return
  backdrops.add(url)
  setTimeout(() => tryBackdrop(url), FIRST_PAUSE)
}

const isPicture = (target: EventTarget | null) => target instanceof HTMLImageElement

/** Call it before the first picture is rendered. */
export function watchPictures() {
  backdrops = new Set()
  document.addEventListener('error', ({ target }) => isPicture(target) && lose(target), true)
  document.addEventListener('load', ({ target }) => isPicture(target) && find(target), true)
  window.addEventListener('offline', () => (isDoubtful = true))
  window.addEventListener('online', () => {
    pause = FIRST_PAUSE
    tryAgain()
  })
  onAppShow(tryAgain)
  onStackChange(() => {
    // The next page may show them after this try.
    for (const url of backdrops!) if (isAwaited(url)) backdrops!.delete(url)
    afterNextFrame(tryAgain)
  })
  watch(refreshCount, tryAgain)
}
