import { defineAsyncComponent, watch } from 'vue'
import { appEvents } from '@/platform/hub'
import { onLoad, onPageScroll, onReachBottom, onShow, topPage, usePage } from '@/platform/pages'
import { EventBus } from '@/store/event-bus'
import { saveSharerUserCode } from '@/store/sharer'

/** Shown when WeChat opens a shared page alone, in its single-page mode. */
export const ShareSinglePage = defineAsyncComponent(() => import('@/components/sharing/ShareSinglePage.vue'))

/** Shared by all designed pages: forwards page events to blocks and pop-ups. */
export function useDesignedPage() {
  const page = usePage()
  onLoad(saveSharerUserCode)
  watch(() => page.options, saveSharerUserCode)
  onShow(() => EventBus.emit('refreshNewCustomerDialog'))
  onReachBottom(() => page === topPage.value && EventBus.emit('divGoodsGroupsReachBottom', 'true'))
  onPageScroll((scroll) => appEvents.emit('vonPageScroll', scroll, page))
}
