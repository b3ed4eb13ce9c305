import { until } from '@vueuse/core'
import { computed, reactive, ref, shallowReactive, watch, type Ref } from 'vue'
import { unwrap } from '@/api/request'
import { getpopevtscd } from '@/api/store-coupons'
import { useLatest } from '@/composables/latest'
import { readAfterSteps, scheduleLoad } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'
import { HEAD_TIMEOUT } from '@/composables/settled'
import { usePage } from '@/platform/pages'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'
import type { Dictionaries } from '../filters'
import { createShelf, type Shelf } from './shelf'
import { readWish, walletTabs, wishedTab } from './tabs'

/** The steps that put coupons into the wallet, or take them out. */
const CHANGES = [
  targets.mallCoupon.all,
  targets.couponEvent.all,
  targets.couponPurchase.all,
  targets.couponActivation.all,
  targets.voucher.all,
  targets.storeCoupon.all,
  targets.couponPresent.all,
  targets.couponOrder.all,
]

/** The wallet's tabs, the lists behind them, and the choice of the first list. */
export function useWallet(dictionaries: Ref<Dictionaries>) {
  const wish = readWish(usePage().options)
  const begin = useLatest()

  /** They may add tabs before the fixed ones. */
  const schedules = useLoader(() => unwrap(getpopevtscd()), { loadOn: 'demand' })
  const tabs = computed(() => walletTabs(listOf(schedules.data), dictionaries.value))

  /** Empty until the first list is chosen. */
  const tabValue = ref('')
  /** Each tab remembers its sub-tab. */
  const subTabValues = reactive<Record<string, string>>({})
  const shelves = shallowReactive(new Map<string, Shelf>())

  /** Lists that are out of date, because a step, a till or another phone may have changed their coupons. */
  const outdated = new Set<Shelf>()

  const tab = computed(() => tabs.value.find(({ value }) => value === tabValue.value))
  const subTab = computed(() => {
    const subTabs = tab.value?.subTabs ?? []
    return subTabs.find(({ value }) => value === subTabValues[tabValue.value]) ?? subTabs.at(0)
  })
  const shelfKey = computed(() => `${tabValue.value}/${subTab.value?.value}`)
  const shelf = computed(() => shelves.get(shelfKey.value))

  /** Shows a list and loads it if it is empty. Resolves with it, unless another was chosen meanwhile. */
  async function show(value: string, subValue = subTabValues[value], { isProbe = false } = {}) {
    const isLatest = begin()
    tabValue.value = value
    subTabValues[value] = subValue
    if (!tab.value || !subTab.value) return undefined

    const shown = shelf.value ?? createShelf(tab.value, subTab.value)
    shelves.set(shelfKey.value, shown)
    if (shown.list.entries.length === 0) {
      shown.isProbing = isProbe
      await shown.list.restart()
      shown.isProbing = false
    } else if (outdated.has(shown)) {
      await rereadShelf(shown)
    }
    return isLatest() ? shown : undefined
  }

  /** Opens the first list, unless a link has named one: the first of the most likely ones that has entries. */
  async function showFirstList() {
    const wished = wishedTab(tabs.value, wish)
    if (wished) return show(wished.value)

    const [first] = tabs.value
    if (first.kind === 'schedule' && !wish.key) {
      const promoted = await show(first.value)
      if (!promoted || promoted.list.entries.length) return
    }
    const store = await show('store')
    if (!store?.list.isEmpty) return
    const fresh = await show('mall', '-1', { isProbe: true })
    if (fresh?.list.isEmpty) await show('mall', '0')
  }

  async function open() {
    void schedules.reload()
    // The coupons don't wait for further tabs, unless a link has named one of those.
    const timeout = wish.key ? undefined : HEAD_TIMEOUT
    await until(() => schedules.state).not.toBe('loading', { timeout })
    if (!tabValue.value) await showFirstList()
  }

  function rereadShelf(outdatedShelf: Shelf) {
    outdated.delete(outdatedShelf)
    return outdatedShelf.list.reread()
  }

  async function reread() {
    shelves.forEach((each) => outdated.add(each))
    if (shelf.value) await rereadShelf(shelf.value)
  }

  const justBegun = scheduleLoad(() => (tabValue.value ? reread() : open()), {
    loadOn: 'show',
    memberOnly: true,
  })
  readAfterSteps(CHANGES, (_targets, begun) => begun ?? reread(), justBegun)

  // The dictionaries may replace the sub-tab that is on screen.
  watch(dictionaries, () => tab.value && !shelf.value && show(tabValue.value))

  return {
    schedules,
    tabs,
    tab,
    subTab,
    shelves,
    shelf,
    selectTab: (value: string) => value !== tabValue.value && show(value),
    selectSubTab: (value: string) => value !== subTab.value?.value && show(tabValue.value, value),
  }
}
