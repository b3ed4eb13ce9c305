import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { pageNameStack } from '@/analytics/titles'
import { pagedevisePage } from '@/api/content'
import type { DesignedPage } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import { usePage } from '@/platform/pages'

let ahead: { id: Id; answer: ReturnType<typeof pagedevisePage> } | undefined

/** Asks for a designed page before its page is there to ask. */
export async function fetchDesignAhead(id: Id) {
  ahead = { id, answer: pagedevisePage(id) }
  await ahead.answer
}

function fetchDesign(id: Id) {
  const answer = ahead?.id === id ? ahead.answer : pagedevisePage(id)
  ahead = undefined
  return answer
}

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
      const { data } = Number(id) > 0 ? await fetchDesign(id) : { data: null }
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
