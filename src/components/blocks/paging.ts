import { topPage, usePage } from '@/platform/pages'
import { EventBus, useEvent } from '@/store/event-bus'

/** For a block that pages on: its page was scrolled to the end. All pages tell of that on one hub. */
export function onBottomReached(more: () => unknown) {
  const page = usePage()
  useEvent(EventBus, 'divGoodsGroupsReachBottom', () => page === topPage.value && more())
}
