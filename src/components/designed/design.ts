import { computed, onScopeDispose, ref, watch } from 'vue'
import { pageNameStack } from '@/analytics/titles'
import { pagedevisePage } from '@/api/content'
import { attempt } from '@/api/errors'
import type { DesignedPage, PageBlock } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import type { TabChoice } from '@/components/blocks/category/value'
import { useLatest } from '@/composables/latest'
import { isOff, listOf } from '@/utils/values'
import { usePage, type ShareCard } from '@/platform/pages'
import { getToken, getUserInfo } from '@/store/user'
import { fetchBlocks, fetchFirstPictures, FIRST_FRAME, FIRST_SCREEN, type Edition } from './list/files'

/** A category tab's choice, with the entry of its block and where that stands: ids repeat after a swap. */
export interface PageChoice extends TabChoice {
  componentId: Id
  position: number
}

/** What a host does about pop-ups around every load of its page. */
export interface LoadHooks {
  /** A record came. The placeholder of a first load stays until this is over. */
  arrived: () => Promise<void>
  /** The server has answered, with a record or without. */
  ended: () => void
}

let ahead: { id: Id; token: string; answer: ReturnType<typeof pagedevisePage> } | undefined

/** Asks for a designed page before its page is there to ask. */
export async function fetchDesignAhead(id: Id) {
  ahead = { id, token: getToken(), answer: pagedevisePage(id) }
  const { data } = await ahead.answer
  if (data) void fetchFirstPictures(entriesOf(data).slice(0, FIRST_FRAME))
}

/** Nothing when it fails: the request has told the user. */
function fetchDesign(id: Id) {
  // A request made under a sign-in that has run out since was refused.
  const answer = ahead?.id === id && ahead.token === getToken() ? ahead.answer : pagedevisePage(id)
  ahead = undefined
  return attempt(answer)
}

const entriesOf = (page: DesignedPage) => listOf(page.pageComponent?.componentsList)

/**
 * Fetches the designed page with the given id, and again whenever another id is given; swaps what stands below a
 * category block. While there is no id the page is awaited; the id 0 says that there is none to come.
 */
export function useDesign(microId: () => Id | undefined, edition: Edition, hooks: LoadHooks) {
  const page = usePage()
  /** A page that has once been drawn stays while it is fetched again. */
  const pageDivData = ref<DesignedPage>()
  /** Its own entries, or those that a swap has left and brought. */
  const componentsList = ref<PageBlock[]>([])
  const settings = computed(() => pageDivData.value?.pageComponent?.pageAdvertDialog)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  let currentPageParams: PageChoice | undefined
  const beginRequest = useLatest()
  let isGone = false

  /** Has at hand what the first of these blocks need. Blocks that stand give way only to blocks with their pictures. */
  function prepare(entries: PageBlock[]) {
    const first = entries.slice(0, FIRST_SCREEN)
    const pictures = fetchFirstPictures(first)
    return Promise.all([fetchBlocks(first, edition), state.value === 'ready' && pictures])
  }

  async function loadData() {
    const id = microId()
    const isLatest = beginRequest()
    if (id === undefined) return
    if (!(Number(id) > 0)) return void (state.value = 'ready')

    const answer = await fetchDesign(id)
    if (answer?.data) await prepare(entriesOf(answer.data))
    if (!isLatest()) return
    if (!answer) return void (state.value = pageDivData.value ? 'ready' : 'failed')

    if (answer.data) {
      pageNameStack.push(page, answer.data.id, answer.data.pageName)
      pageDivData.value = answer.data
      componentsList.value = entriesOf(answer.data)
      await hooks.arrived()
    }
    if (isGone || id !== microId()) return
    state.value = 'ready'
    hooks.ended()
  }

  async function handleGetMicroPage(choice: PageChoice) {
    currentPageParams = choice.index === 0 ? undefined : choice
    if (!currentPageParams) return loadData()
    const isLatest = beginRequest()
    if (!(Number(choice.microId) > 0)) return

    const answer = await fetchDesign(choice.microId!)
    const entries = answer?.data && entriesOf(answer.data)
    // The page keeps its own title.
    if (entries?.[0]?.componentName === 'headdivComponent') entries.shift()
    if (entries) await prepare(entries)
    if (!isLatest() || !answer) return
    if (entries) componentsList.value = [...componentsList.value.slice(0, choice.position + 1), ...entries]
    state.value = 'ready'
  }

  /** From the placeholder on. */
  function start() {
    currentPageParams = pageDivData.value = undefined
    componentsList.value = []
    state.value = 'loading'
    void loadData()
  }

  function pullDownRefresh() {
    if (state.value === 'failed') start()
    else void (currentPageParams?.microId ? handleGetMicroPage(currentPageParams) : loadData())
  }

  function shares(): ShareCard {
    const designed = isOff(settings.value?.shareShow) ? undefined : settings.value
    const code = getUserInfo()?.userCode
    return {
      title: designed?.shareTitle || pageDivData.value?.pageName || '',
      imageUrl: designed?.shareImageUrl || '',
      path: `${page.route}?id=${microId() ?? ''}${code ? `&sharer_user_code=${code}` : ''}`,
    }
  }

  watch(microId, start, { immediate: true })
  onScopeDispose(() => {
    isGone = true
    pageNameStack.pop(page)
  })

  return { pageDivData, componentsList, settings, state, start, handleGetMicroPage, pullDownRefresh, shares }
}

export type Design = ReturnType<typeof useDesign>
