import { watch, type Ref } from 'vue'
import type { PagedListState } from '@/composables/paged-list'
import { hasRoomBelow, topPage, usePage } from '@/platform/pages'
import { afterNextFrame } from '@/platform/sight'
import { EventBus, useEvent } from '@/store/event-bus'

/** For a block that pages on: calls back when its own page is scrolled to the end. */
export function onBottomReached(more: () => unknown) {
  const page = usePage()
  useEvent(EventBus, 'divGoodsGroupsReachBottom', () => page === topPage.value && more())
}

interface Feed {
  state: PagedListState
  length: number
}

/**
 * Asks for the next page while a block has nothing to show, or its page is too short to be scrolled to its end.
 */
export function fillsPage(root: Readonly<Ref<HTMLElement | null>>, feed: () => Feed, more: () => unknown) {
  const page = usePage()
  const isWaiting = () => feed().state === 'more' && page === topPage.value

  function fill() {
    if (root.value && isWaiting() && (!feed().length || hasRoomBelow(root.value))) void more()
  }
  watch([isWaiting, () => feed().length], () => isWaiting() && afterNextFrame(fill), { immediate: true })
}
