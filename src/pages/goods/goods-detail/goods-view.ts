import { ref, shallowReactive } from 'vue'
import { attempt, ReportedError, withoutWords } from '@/api/errors'
import { goodsAppraisesPage, goodsSpecGet, listEnsureBySpuId } from '@/api/goods'
import type { GoodsAppraisal, GoodsEnsure, GoodsSpec, GoodsSpu } from '@/api/records/goods'
import type { ApiResult, Id, Records } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { getBrandVipMember, shopInfoGet, type BrandMembership, type ShopInfo } from '@/api/shops'
import { initSpecData, keepMarks, resolveSku } from '@/components/goods-sku/spec-tree'
import { isAvailable } from '@/components/goods/sale'
import { useLatest } from '@/composables/latest'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { showModal } from '@/platform/dialogs'
import type { HttpResponse } from '@/platform/http'
import { listOf } from '@/utils/values'
import { goodsRequest } from './ahead'
import type { GoodsLink } from './link'

/** A goods item with everything that is loaded for it. Each item has its own record, so late responses can't mix. */
export interface GoodsView {
  goods: GoodsSpu
  /** The specification tree. Its `checked` marks are the buyer's choice. */
  tree: GoodsSpec[]
  isTreeLoading: boolean
  /** The tree from before the same goods were loaded again. The buyer's choice is taken over from it. */
  earlierTree?: GoodsSpec[]
  /** The SKU to which the link's new-customer offer belongs. It is chosen first. */
  offeredSkuId?: Id
  shop?: ShopInfo
  membership?: BrandMembership | null
  appraisals?: Records<GoodsAppraisal>
  ensures?: GoodsEnsure[]
  /** Whether all parts have loaded, or taken too long. The lower cards then appear together, so that nothing jumps. */
  isSettled: boolean
}

export const NOT_FOUND = '该商品不存在或已删除'
/** How long a slow part may hold the others back, in ms. */
const TIMEOUT = 1500

export async function loadTree(view: GoodsView, { isReload = false } = {}) {
  view.isTreeLoading = true
  const send = () => unwrap(goodsSpecGet({ spuId: view.goods.id }))
  // When the same goods are loaded again, the rows on screen stay if the store refuses their tree.
  const tree = await attempt(isReload ? withoutWords(send) : send())
  const earlier = view.tree.length ? view.tree : (view.earlierTree ?? [])
  if (tree !== undefined || !view.tree.length)
    view.tree = keepMarks(initSpecData(tree, view.goods, view.offeredSkuId), earlier, view.goods)
  view.isTreeLoading = false
}

export async function loadShop(view: GoodsView) {
  if (view.goods.shopId) view.shop = (await unwrap(shopInfoGet(view.goods.shopId))) ?? view.shop
}

async function loadMembership(view: GoodsView) {
  await loadShop(view)
  if (view.shop?.brandId) view.membership = await unwrap(getBrandVipMember(view.shop.brandId))
}

async function loadAppraisals(view: GoodsView) {
  const query = { current: 1, size: 2, descs: 'goods_score', spuId: view.goods.id }
  view.appraisals = await unwrap(goodsAppraisesPage(query))
}

async function loadEnsures(view: GoodsView) {
  view.ensures = listOf(await unwrap(listEnsureBySpuId({ spuId: view.goods.id })))
}

function isDeleted(error: unknown) {
  const response = error instanceof ReportedError ? (error.cause as HttpResponse | undefined) : undefined
  return Number((response?.data as ApiResult | undefined)?.code) === 1
}

/** Takes over the buyer's choice. Returns false if that can't be bought any more. */
function keepChoice(view: GoodsView, before: GoodsView) {
  view.earlierTree = before.tree.length ? before.tree : before.earlierTree
  view.tree = keepMarks(view.tree, view.earlierTree ?? [], view.goods)
  const chosen = resolveSku(before.tree, before.goods)
  // While the new tree is loading, the earlier one tells what was chosen.
  const sku = resolveSku(view.tree.length ? view.tree : before.tree, view.goods)
  return !chosen || (sku?.id === chosen.id && isAvailable(sku))
}

interface Loaded {
  /** Whether the same goods were loaded again, and the buyer's choice is still valid. */
  isChoiceKept: boolean
}

/** Loads the goods of the page's link, and later its siblings. A failed switch leaves the shown goods in place. */
export function useGoodsView(link: GoodsLink, onLoaded: (loaded: Loaded) => void) {
  const { close } = useNavigation()
  const begin = useLatest()
  const beginSwitch = useLatest()
  /** Other goods are about to replace those on screen. Nothing can be bought until they are there. */
  const isSwitching = ref(false)
  let wantedId: Id = link.id
  let shown: GoodsView | undefined
  /** The view from before a sign-in, with the buyer's choice. */
  let earlier: GoodsView | undefined

  /** Undefined if the goods don't exist. */
  async function fetchGoods(id: Id) {
    const { skuId, customerGoodsId } = link.offerFor(id)
    const send = () => unwrap(goodsRequest.send([id, skuId, customerGoodsId]))
    try {
      // Nobody has asked for a reload of the goods on screen, so its failure shows no dialog.
      const goods = await (shown?.goods.id === id ? withoutWords(send) : send())
      return goods?.id ? shallowReactive(goods) : undefined
    } catch (error) {
      if (!isDeleted(error)) throw error
      return undefined
    }
  }

  function reportMissing() {
    // Nobody has asked for a reload of the goods on screen. A busy store may look like this too.
    if (shown?.goods.id === wantedId) throw new ReportedError(NOT_FOUND)
    const notice = showModal({ title: NOT_FOUND, content: '', showCancel: false })
    if (shown) throw new ReportedError(NOT_FOUND)
    void notice.then(() => close())
    return undefined
  }

  async function fetchView() {
    if (!wantedId) return undefined
    const isLatest = begin()
    const goods = await fetchGoods(wantedId)
    if (!isLatest()) return undefined
    if (!goods) return reportMissing()

    const kept = shown?.goods.id === goods.id ? shown : undefined
    const { skuId, customerGoodsId } = link.offerFor(wantedId)
    const view = shallowReactive<GoodsView>({
      ...kept,
      offeredSkuId: customerGoodsId && skuId,
      goods,
      tree: kept?.tree ?? [],
      isTreeLoading: true,
      isSettled: false,
    })

    const parts = kept
      ? [loadTree(view, { isReload: true }), withoutWords(() => loadMembership(view))]
      : [loadTree(view), loadMembership(view), loadAppraisals(view), loadEnsures(view)]
    const settled = Promise.race([
      Promise.all(parts.map((part) => attempt(part))),
      new Promise((resolve) => setTimeout(resolve, TIMEOUT)),
    ]).then(() => (view.isSettled = true))
    // The page's first goods show at once. Goods that replace others show only when all their parts have loaded.
    if (shown) await settled
    return view
  }

  const loader = useLoader(fetchView, {
    onLoaded(view) {
      const before = shown ?? earlier
      const isChoiceKept = before?.goods.id === view.goods.id && keepChoice(view, before)
      shown = view
      wantedId = view.goods.id
      onLoaded({ isChoiceKept })
    },
  })

  /** Resolves with the new view; undefined if the request failed, or a newer one has replaced it. */
  async function load(id: Id) {
    const isLatest = beginSwitch()
    isSwitching.value = true
    wantedId = id
    const view = await loader.reload()
    if (!isLatest()) return undefined
    isSwitching.value = false
    // Later reloads are for the goods on screen, not for those that did not come.
    if (!view && shown) wantedId = shown.goods.id
    return view
  }

  return { loader, load, isSwitching, keepChoiceOf: (view: GoodsView) => void (earlier = view) }
}
