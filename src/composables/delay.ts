import { onScopeDispose } from 'vue'

/** Gives a function that waits so many ms. Once the component is gone, no wait ends, so the code after it never runs. */
export function useDelay() {
  let isGone = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  onScopeDispose(() => {
    isGone = true
    timers.forEach(clearTimeout)
  })

  return (milliseconds: number) =>
    new Promise<void>((resolve) => {
      if (!isGone) timers.add(setTimeout(resolve, milliseconds))
    })
}
