import { computed, onScopeDispose, reactive } from 'vue'
import { unwrap } from '@/api/request'
import {
  brandvipmember as joinBrand,
  getBrandVipMember,
  pagedeviseShop,
  shopInfoGet,
  type BrandMembership,
  type BrandVipMember,
  type ShopInfo,
} from '@/api/shops'
import { shopBlocks } from '@/components/blocks/shop-blocks'
import { fetchFirstBlocks } from '@/components/designed/list/files'
import { useCollect } from '@/composables/collect'
import { useLoader } from '@/composables/loader'
import { HEAD_TIMEOUT, useSettledWithin } from '@/composables/settled'
import { useStep } from '@/composables/step'
import { hideLoading, showLoading, showToast } from '@/platform/dialogs'
import { targets, type Target } from '@/store/targets'
import { isOff, listOf, numberOf } from '@/utils/values'

/** The shop's designed page, once the files of its first blocks are at hand. */
async function fetchDesign(shopId: string) {
  const design = await unwrap(pagedeviseShop(shopId))
  await fetchFirstBlocks(listOf(design?.pageComponent?.componentsList), shopBlocks)
  // Blocks write changes back into their entries.
  return design ? reactive(design) : undefined
}

/** Shows the loading indicator from now until the returned function is first called or the page closes. */
function showLoadingOnce() {
  let isShown = true
  void showLoading('')

  function hide() {
    if (isShown) void hideLoading()
    isShown = false
  }
  onScopeDispose(hide)
  return hide
}

/** What all tabs of a shop's home share: the shop, its design, and the user's membership of its brand. */
export function useShop(shopId: string) {
  const loaded = shopId ? showLoadingOnce() : undefined
  let toggles = 0

  /** Loads the shop. If the user has followed or unfollowed it meanwhile, the response is outdated: it loads again. */
  async function fetchShop(): Promise<ShopInfo> {
    const togglesBefore = toggles
    const shop = await unwrap(shopInfoGet(shopId))
    return toggles === togglesBefore ? shop : fetchShop()
  }

  const record = useLoader(() => (shopId ? fetchShop().finally(loaded) : undefined), {
    onLoaded: () => membership.reload(),
  })
  const membership = useLoader(
    async (): Promise<BrandMembership | undefined> => {
      const brandId = record.data?.brandId
      return brandId ? ((await unwrap(getBrandVipMember(brandId))) ?? {}) : undefined
    },
    { loadOn: 'demand', about: () => joining.value },
  )
  /** It is asked for once the shop is known, so without a shop there is nothing to wait for. */
  const isMembershipKnown = useSettledWithin(2 * HEAD_TIMEOUT, {
    get state() {
      return record.state === 'failed' ? 'failed' : membership.state
    },
  })
  /** The shops of a brand share its membership. */
  const joining = computed((): Target => targets.brand(record.data?.brandId ?? ''))
  const JOINED = '恭喜加入店铺会员成功'
  // Kept by the page, not by the member tab, because the user may leave the tab and return before the response.
  const { submit: join } = useStep({
    on: (_phone: string) => joining.value,
    send: (phone: string) => unwrap(joinBrand({ brandId: record.data?.brandId ?? '', shopId, phone })),
    said: JOINED,
    done: () => showToast(JOINED, { icon: 'success' }),
  })

  const design = useLoader(() => (shopId ? fetchDesign(shopId) : undefined))
  const follow = useCollect(
    'shop',
    () => record.data,
    () => toggles++,
  )

  const info = computed(
    (): ShopInfo | undefined =>
      record.data && {
        ...record.data,
        collectCount: Math.max(0, numberOf(record.data.collectCount) + follow.countChange.value),
      },
  )

  /** Shows a saved edit at once. The reload drops any response that was read before the edit. */
  function updateMember(changes: Partial<BrandVipMember>) {
    const member = membership.data?.brandVipMember
    if (member) membership.data = { ...membership.data, brandVipMember: { ...member, ...changes } }
    void membership.reload()
  }

  return reactive({
    id: shopId,
    info,
    /** The filter of the tabs' lists. */
    parameter: computed(() => ({ shopId, brandId: record.data?.brandId })),
    isGone: computed(() => !shopId || record.state === 'missing' || isOff(record.data?.enable)),
    settings: computed(() => design.data?.pageComponent),
    record,
    membership,
    isMembershipKnown,
    joining,
    join,
    design,
    follow,
    updateMember,
  })
}

export type Shop = ReturnType<typeof useShop>
