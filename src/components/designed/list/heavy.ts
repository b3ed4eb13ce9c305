import { onScopeDispose, ref, watch } from 'vue'
import type { Block } from '@/components/blocks/blocks'

/** Goods blocks come this much later than goods rows, so that not all of them render in one frame. */
const LATER = 200

/** Expensive blocks wait while the open-screen advert runs. Returns a check for whether a block may render now. */
export function useHeavyBlocks(showScreen: () => boolean, showMinutes: () => number) {
  const showHeavy1 = ref(true)
  const showHeavy2 = ref(true)
  let timers: ReturnType<typeof setTimeout>[] = []
  const stop = () => timers.forEach(clearTimeout)

  function holdBack() {
    stop()
    showHeavy1.value = showHeavy2.value = false
    const length = showMinutes() * 1000
    timers = [
      setTimeout(() => (showHeavy1.value = true), Math.max(0, length)),
      setTimeout(() => (showHeavy2.value = true), Math.max(0, length + LATER)),
    ]
  }

  watch(showScreen, (shown) => shown && holdBack(), { immediate: true })
  onScopeDispose(stop)

  return ({ heavy }: Block) => !heavy || (heavy === 1 ? showHeavy1.value && !showScreen() : showHeavy2.value)
}
