import { ref, type Ref } from 'vue'

/** How far the finger pulls, in px, before letting go refreshes. */
const ENOUGH = 120
/** The first px say little about where a finger goes, and an iPhone reports each of them. */
const SLOP = 8
/** The spinner stays at least this long, so that the user notices a quick refresh too. */
const SEEN = 500

/** How often the user has pulled down to refresh, on any page. */
export const refreshCount = ref(0)

/** The pull-down gesture of a page or box that is scrolled to its top. The spinner turns until `refresh` settles. */
export function usePullDown(scroller: Ref<HTMLElement | null>, refresh: () => unknown) {
  /** 0 at rest, 1 when letting go refreshes. */
  const pulled = ref(0)
  const refreshing = ref(false)
  let startY: number | undefined
  let startX = 0

  function touchstart({ touches, target }: TouchEvent) {
    // A touch on a pop-up, or in a box that scrolls by itself, belongs to that.
    const isOwn =
      (target as Element).closest('[data-scroller], [role=dialog], .van-overlay') === scroller.value
    const atTop = scroller.value!.scrollTop <= 0 && touches.length === 1 && !refreshing.value
    startY = atTop && isOwn ? touches[0].clientY : undefined
    startX = touches[0].clientX
    if (startY !== undefined) followIfRemoved(target as HTMLElement)
  }

  /** Touch events go to the element touched first. If a render removes it, they no longer bubble to the page. */
  function followIfRemoved(target: HTMLElement) {
    const touching = new AbortController()
    const options = { passive: true, signal: touching.signal }
    function end() {
      touching.abort()
      if (!target.isConnected) void touchend()
    }
    target.addEventListener('touchmove', (event) => target.isConnected || touchmove(event), options)
    target.addEventListener('touchend', end, options)
    target.addEventListener('touchcancel', end, options)
  }

  function touchmove({ touches }: TouchEvent) {
    if (startY === undefined) return
    const down = touches[0].clientY - startY
    const aside = Math.abs(touches[0].clientX - startX)
    if (pulled.value === 0 && Math.max(Math.abs(down), aside) < SLOP) return
    // A finger that goes up or aside first scrolls the page or swipes something in it.
    if (pulled.value === 0 && (down < aside || scroller.value!.scrollTop > 0)) startY = undefined
    else pulled.value = Math.min(1, Math.max(0, down / ENOUGH))
  }

  async function touchend() {
    if (startY === undefined) return
    startY = undefined
    if (pulled.value === 1) {
      refreshing.value = true
      refreshCount.value++
      await Promise.allSettled([refresh(), new Promise((seen) => setTimeout(seen, SEEN))])
      refreshing.value = false
    }
    pulled.value = 0
  }

  const listeners = {
    touchstartPassive: touchstart,
    touchmovePassive: touchmove,
    touchend,
    touchcancel: touchend,
  }
  return { pulled, refreshing, listeners }
}
