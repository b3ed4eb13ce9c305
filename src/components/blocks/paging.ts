import { topPage, usePage } from '@/platform/pages'
import { EventBus, useEvent } from '@/store/event-bus'

/** For a block that pages on: calls back when its own page is scrolled to the end. */
export function onBottomReached(more: () => unknown) {
  const page = usePage()
  useEvent(EventBus, 'divGoodsGroupsReachBottom', () => page === topPage.value && more())
}
