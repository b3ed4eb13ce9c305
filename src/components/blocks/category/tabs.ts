import { computed, nextTick, ref, watch } from 'vue'
import { ALWAYS_PUSHED, gotoPage } from '@/app/goto-page'
import { getUrlParam } from '@/utils/query'
import { isOff, listOf } from '@/utils/values'
import type { CategoryProps, PageSelect, TabChoice } from './value'

/** The tab selections of links that were applied already. They must not apply again when the block is remounted. */
const granted = new WeakSet<PageSelect>()

/** Which tab is current, and what choosing one does: by a tap, by the record or by a link to the page. */
export function useCategoryTabs(props: CategoryProps, getpage: (choice: TabChoice) => void) {
  const tabs = computed(() => listOf(props.value?.navButtons))
  const TabCur = ref(0)
  /** The tab whose page shows: the current one, unless that is still loading. */
  let shown = 0

  function select(index: number, isOwn = false) {
    const { isNewPage, pageUrl } = tabs.value[index] ?? {}
    if (!isOff(isNewPage)) return gotoPage(pageUrl, ALWAYS_PUSHED)
    TabCur.value = index
    getpage({
      index,
      microId: getUrlParam(pageUrl ?? '', 'id'),
      isOwn,
      settle(isShown) {
        if (isShown) shown = index
        TabCur.value = shown
      },
    })
  }

  // With a new record the blocks below are replaced too, and belong to the first tab.
  watch(
    () => props.value,
    () => (TabCur.value = shown = 0),
  )

  const own = parseInt(String(props.value?.selectPoi))
  if (props.preselects && tabs.value[own]) select((TabCur.value = own), true)

  watch(
    () => props.pageSelectPoi,
    async (wish) => {
      const index = Number(wish?.poi)
      if (!wish || granted.has(wish) || !(index > 0) || !tabs.value[index]) return
      granted.add(wish)
      TabCur.value = index
      await nextTick()
      select(index)
    },
    { immediate: true },
  )

  return { tabs, TabCur, select }
}
