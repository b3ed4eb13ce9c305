import { promiseTimeout } from '@vueuse/core'
import { shallowReactive } from 'vue'
import { seckillInfoGet, type SeckillInfo } from '@/api/campaigns'
import { couponInfoPage } from '@/api/coupons'
import { attempt } from '@/api/errors'
import { goodsAppraisesPage, goodsGet, goodsSpecGet, listEnsureBySpuId } from '@/api/goods'
import type { CouponInfo } from '@/api/records/coupon'
import type { GoodsAppraisal, GoodsEnsure, GoodsSpec, GoodsSpu } from '@/api/records/goods'
import type { Id, Records } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { unlessGone } from '@/api/unless-gone'
import { useLoader, type Loader } from '@/composables/loader'
import { listOf } from '@/utils/values'
import { hallAfter, phaseOf } from '../halls'

/** A flash-sale item with what is loaded for its goods. */
export interface SaleView {
  item: SeckillInfo
  /** When the item was loaded, in ms. The times of its hall are relative to that. */
  timedAt: number
  goods: GoodsSpu
  /** The goods' full record, as their own page loads it. */
  details?: GoodsSpu
  /** Settles once the details have loaded or failed. */
  detailing?: Promise<unknown>
  tree: GoodsSpec[]
  ensures: GoodsEnsure[]
  appraisals?: Records<GoodsAppraisal>
  coupons: CouponInfo[]
  areCouponsKnown: boolean
  /** Whether all parts have loaded, or taken too long. What is below the price then appears together. */
  isWhole: boolean
}

/** How long a slow part may hold the others back, in ms. */
const TIMEOUT = 1500

async function loadParts(view: SaleView) {
  const spuId = view.goods.id
  const newest = { current: 1, descs: 'create_time', spuId }
  const others = [
    attempt(unwrap(listEnsureBySpuId({ spuId }))).then((list) => (view.ensures = listOf(list))),
    attempt(unwrap(goodsSpecGet({ spuId }))).then((tree) => (view.tree = listOf(tree))),
    attempt(unwrap(goodsAppraisesPage({ ...newest, size: 3 }))).then(
      (page) => (view.appraisals = page ?? view.appraisals),
    ),
  ]
  view.detailing = attempt(unwrap(goodsGet(spuId))).then(
    (details) => (view.details = details ?? view.details),
  )
  await view.detailing
  const coupons = await attempt(unwrap(couponInfoPage({ ...newest, size: 50 })))
  if (coupons) view.coupons = listOf(coupons.records)
  view.areCouponsKnown = true
  await Promise.all(others)
}

/** Updates the hall by the clock, if the server doesn't respond when it begins or ends. */
export function passTime(view: SaleView) {
  const { item, timedAt } = view
  if (!item.seckillHall) return
  view.timedAt = Date.now()
  const seconds = Math.round((view.timedAt - timedAt) / 1000)
  view.item = { ...item, seckillHall: hallAfter(item.seckillHall, seconds) }
}

/** Begins a hall whose time has come: whoever waits for it can buy before the busy store has responded. */
export function beginOnTime(view: SaleView) {
  const { item, timedAt } = view
  if (!item.seckillHall || phaseOf(item.seckillHall) !== 'announced') return
  if (phaseOf(item.seckillHall, (Date.now() - timedAt) / 1000) === 'running') passTime(view)
}

/**
 * For when the hall begins or ends. All phones ask at that moment, so they load nothing but the item again. Resolves with
 * false if it is off the shelf.
 */
export async function readItem(view: SaleView, id: Id) {
  beginOnTime(view)
  const response = await attempt(unwrap(seckillInfoGet(id)).then((item) => ({ item })))
  if (response && !response.item?.goodsSpu?.id) return false
  if (response) Object.assign(view, { ...response, timedAt: Date.now() })
  else passTime(view)
  return true
}

/** Loads an item with each call of `reload`. Its parts follow; those of the last load stay until then. */
export function useSaleView(id: Id | undefined) {
  const loader: Loader<SaleView> = useLoader<SaleView>(
    async () => {
      const item = id ? await unlessGone(unwrap(seckillInfoGet(id)), loader.data) : undefined
      const goods = item?.goodsSpu
      if (!item || !goods?.id) return undefined
      const view = shallowReactive<SaleView>({
        tree: [],
        ensures: [],
        coupons: [],
        areCouponsKnown: false,
        isWhole: false,
        ...loader.data,
        item,
        timedAt: Date.now(),
        goods,
      })
      void Promise.race([loadParts(view), promiseTimeout(TIMEOUT)]).then(() => (view.isWhole = true))
      return view
    },
    { loadOn: 'demand' },
  )
  return loader
}
