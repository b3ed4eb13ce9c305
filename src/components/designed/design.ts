import { computed, onScopeDispose, ref, watch } from 'vue'
import { pageNameStack } from '@/analytics/titles'
import { withHeadStart } from '@/api/ahead'
import { pagedevisePage } from '@/api/content'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { DesignedPage, PageBlock } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import type { RequestOptions } from '@/api/request'
import { retryTheme } from '@/app/theme'
import type { TabChoice } from '@/components/blocks/category/value'
import { useLatest } from '@/composables/latest'
import { usePage, type ShareCard } from '@/platform/pages'
import { getUserInfo } from '@/store/user'
import { isOff, listOf } from '@/utils/values'
import { fetchFirstBlocks, fetchFirstPictures, type Edition } from './list/files'
import { FIRST_FRAME } from './list/pictures'

/** The tab that was chosen, with the id and index of its block. The index is needed because ids repeat after a swap. */
export interface PageChoice extends TabChoice {
  componentId: Id
  position: number
}

/** Callbacks around every load of the page, for its pop-ups. */
export interface LoadHooks {
  /** The page was loaded, and its blocks show. */
  arrived: () => Promise<void>
  /** The server has responded, with or without a page of this id. */
  ended: (id: Id) => void
}

const designRequest = withHeadStart(([id]: [Id], options?: RequestOptions) => pagedevisePage(id, options))

/** Prefetches a designed page and its first pictures before its component mounts, once however often it is called. */
export async function fetchDesignAhead(id?: Id, options?: RequestOptions) {
  if (!id) return
  const response = await designRequest.sendAhead([id], options)
  if (succeeded(response) && response.data) void fetchFirstPictures(entriesOf(response.data), FIRST_FRAME)
}

/** Resolves with `undefined` when the request fails. */
async function fetchDesign(id: Id) {
  const response = await attempt(designRequest.send([id]))
  return succeeded(response) ? response : undefined
}

const entriesOf = (page: DesignedPage) => listOf(page.pageComponent?.componentsList)

/**
 * Fetches the designed page with the given id, again whenever the id changes, and swaps the blocks below a category
 * block. Without an id it keeps waiting; the id 0 means that there is no page.
 */
export function useDesign(microId: () => Id | undefined, edition: Edition, hooks: LoadHooks) {
  const page = usePage()
  /** The page as the server last sent it. It stays while it is fetched again. */
  const pageDivData = ref<DesignedPage>()
  /** The page's own entries, or the result of a category swap. */
  const componentsList = ref<PageBlock[]>([])
  const settings = computed(() => pageDivData.value?.pageComponent?.pageAdvertDialog)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  let currentPageParams: PageChoice | undefined
  const beginRequest = useLatest()
  let isGone = false

  /** Loads the chunks of the first blocks. When they replace rendered blocks, it waits for their pictures too. */
  function prepare(entries: PageBlock[]) {
    const pictures = fetchFirstPictures(entries)
    return Promise.all([fetchFirstBlocks(entries, edition), state.value === 'ready' && pictures])
  }

  async function loadData(choice?: PageChoice) {
    const id = microId()
    const isLatest = beginRequest()
    if (id === undefined) return
    if (!(Number(id) > 0)) return void (state.value = 'ready')

    const response = await fetchDesign(id)
    if (response?.data) await prepare(entriesOf(response.data))
    if (!isLatest()) return
    choice?.settle(Boolean(response?.data))
    if (!response) return void (state.value = pageDivData.value ? 'ready' : 'failed')

    if (response.data) {
      pageNameStack.push(page, response.data.id, response.data.pageName)
      pageDivData.value = response.data
      componentsList.value = entriesOf(response.data)
    }
    state.value = 'ready'
    if (response.data) await hooks.arrived()
    if (!isGone && id === microId()) hooks.ended(id)
  }

  async function handleGetMicroPage(choice: PageChoice) {
    currentPageParams = choice.index === 0 ? undefined : choice
    if (!currentPageParams) return loadData(choice)
    const isLatest = beginRequest()
    const response = Number(choice.microId) > 0 ? await fetchDesign(choice.microId!) : undefined
    const entries = response?.data && entriesOf(response.data)
    // The page keeps its own title.
    if (entries?.[0]?.componentName === 'headdivComponent') entries.shift()
    if (entries) await prepare(entries)
    if (!isLatest()) return
    choice.settle(Boolean(entries))
    if (!entries) return
    componentsList.value = [...componentsList.value.slice(0, choice.position + 1), ...entries]
    state.value = 'ready'
  }

  /** Starts again with the skeleton. */
  function start() {
    currentPageParams = pageDivData.value = undefined
    componentsList.value = []
    state.value = 'loading'
    void loadData()
  }

  function retry() {
    retryTheme()
    start()
  }

  function pullDownRefresh() {
    retryTheme()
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

  return { pageDivData, componentsList, settings, state, retry, handleGetMicroPage, pullDownRefresh, shares }
}

export type Design = ReturnType<typeof useDesign>
