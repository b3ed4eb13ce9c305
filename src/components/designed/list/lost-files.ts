import { computed, onScopeDispose, ref, watch } from 'vue'
import type { PageBlock } from '@/api/records/design'
import { useOnScreen, type Target } from '@/composables/on-screen'
import { showToast } from '@/platform/dialogs'
import { reloadApp } from '@/platform/pages'
import { refreshCount } from '@/platform/pages/pull-down'
import { getNetworkType, onConnected } from '@/platform/system'

/**
 * Milliseconds until a file that a bad line has lost is fetched again, while the user waits for its block. Each further
 * pause is three times as long: a new release may have removed it.
 */
const FIRST_PAUSE = 3000
/** After so many tries the user is told. */
const TRIES = 3

/**
 * Fetches the file of a block that is due before its turn, and lost files again: while the user waits, at a pull, and when
 * the line is back.
 *
 * - `rest`: the grey area, which shows that blocks are still to come
 * - `awaited`: the block that is due next, if it waits for its file
 * - `fetchFiles`: fetches the files that blocks still lack, by default those of the whole page
 */
export function useLostFiles(
  rest: Target,
  awaited: () => PageBlock | undefined,
  fetchFiles: (blocks?: PageBlock[]) => Promise<void>,
) {
  const isRestSeen = useOnScreen(rest)
  /** How often the awaited file was fetched in vain while the user waited. */
  const tries = ref(0)

  watch(
    [awaited, isRestSeen],
    async ([block, isSeen], [before], onCleanup) => {
      if (block !== before) tries.value = 0
      else if (!isSeen) return
      let isOver = false
      onCleanup(() => (isOver = true))
      for (let pause = FIRST_PAUSE; block && !isOver; pause *= 3) {
        await fetchFiles([block])
        if (isOver || !isSeen) return
        tries.value++
        await new Promise((later) => setTimeout(later, pause))
      }
    },
    { immediate: true },
  )

  watch(refreshCount, () => fetchFiles())
  onScopeDispose(onConnected(() => fetchFiles()))

  async function tryAgain() {
    const block = awaited()!
    await fetchFiles([block])
    if (awaited() !== block || !isRestSeen.value) return
    // Without a connection, a browser would show its own error page instead.
    if ((await getNetworkType()) === 'none') void showToast('网络连接失败，请检查网络')
    else reloadApp()
  }

  /** `isLost`: the user has waited in vain. */
  return { isLost: computed(() => tries.value >= TRIES), tryAgain }
}
