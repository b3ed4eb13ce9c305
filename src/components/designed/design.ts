import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { pageNameStack } from '@/analytics/titles'
import { pagedevisePage } from '@/api/content'
import type { DesignedPage } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import { usePage } from '@/platform/pages'

/**
 * Fetches the designed page with the given id, and again whenever another id is given. While there is no id the
 * page is awaited; the id 0 says that there is none to come.
 */
export function useDesign(microId: () => Id | undefined) {
  const page = usePage()
  /** A page that has once been drawn stays while it is fetched again. */
  const design = shallowRef<DesignedPage>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  let asked = 0

  async function load() {
    const id = microId()
    const mine = ++asked
    if (id === undefined) return
    try {
      const { data } = Number(id) > 0 ? await pagedevisePage(id) : { data: null }
      if (mine !== asked) return
      if (data) {
        design.value = data
        pageNameStack.push(page, data.id, data.pageName)
      }
      state.value = 'ready'
    } catch {
      // The request has told the user.
      if (mine === asked) state.value = design.value ? 'ready' : 'failed'
    }
  }

  function start() {
    state.value = 'loading'
    return load()
  }

  watch(microId, start, { immediate: true })
  onScopeDispose(() => pageNameStack.pop(page))

  return { design, state, load, start }
}
