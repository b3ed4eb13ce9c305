import { shallowReactive } from 'vue'

/** `lost-pictures.ts` adds those that only come at a later try. */
export const arrived = shallowReactive(new Set<string>())
const awaited = new Set<string>()

/** Whether a ground of ours still stands in for the picture. */
export const isAwaited = (url: string) => awaited.has(url) && !arrived.has(url)

/**
 * Whether a picture behind an element is there. White words need a ground of ours before, and none afterwards: it would show
 * through the picture's clear parts.
 */
export function hasArrived(url: string | undefined) {
  if (!url) return false
  if (!arrived.has(url) && !awaited.has(url)) {
    awaited.add(url)
    const picture = new Image()
    picture.onload = () => arrived.add(url)
    picture.src = url
  }
  return arrived.has(url)
}
