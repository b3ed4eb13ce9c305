import type { OrderRequest, PreOrder, PricedShop, SingleSpu } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { Source, type StoredHandOver } from '@/components/checkout/hand-over'
import type { Remarks } from '@/components/checkout/remarks'
import { appConfig } from '@/config/settings'
import type { Query } from '@/platform/pages'
import { targets } from '@/store/targets'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'
import { isOff, listOf, numberOf } from '@/utils/values'

/** What the page was opened to buy. */
export interface Entry extends StoredHandOver {
  shoppingGuideOrderId?: Id
  prizeId?: Id
}

/**
 * Prizes and the orders of shopping guides are named by the query. The stored record is about another purchase.
 * A guide's code names its source too: the launch has none if the code was scanned in the app, or after a reload.
 */
export function readEntry(query: Query, stored: StoredHandOver, launchSource?: string): Entry {
  const { id, prizeId, sf } = query
  const scene = pairsOf(sceneOf(query))
  const shoppingGuideOrderId = ((scene.sf || sf || launchSource) && scene.id) || id
  if (shoppingGuideOrderId) return { source: Source.Cart, shoppingGuideOrderId }
  if (prizeId) return { source: Source.Prize, prizeId }
  return { ...stored, source: Number(stored.source) || undefined }
}

/** The fields that name the goods in a pricing and a submit. */
export function goodsFields(entry: Entry): OrderRequest {
  const { shoppingGuideOrderId, bargainId, groupPurchaseIds, groupPurchaseHallId } = entry
  // What this holds goes by the source, as `HandOver` says.
  const shoppingCarItemIds = entry.shoppingCarItemIds as Id[]
  const singleSpu = entry.shoppingCarItemIds as SingleSpu
  switch (entry.source) {
    case Source.Cart:
      if (shoppingGuideOrderId) return { shoppingGuideOrderId }
      return numberOf(bargainId) > 0 ? { bargainId } : { shoppingCarItemIds }
    case Source.BuyNow:
    case Source.Points:
    case Source.Exchange:
      return { singleSpu }
    case Source.FlashSale:
      return { seckillId: entry.shoppingCarItemIds as Id }
    case Source.Relay: {
      const lines: OrderRequest =
        Number(entry.type) === 1 ? { singleSpu, groupPurchaseIds } : { shoppingCarItemIds }
      return { ...lines, groupPurchaseHallId, distributionMode: 1 }
    }
    case Source.CardList:
      return { shoppingCarItemIds }
    case Source.Prize:
      return { marketPrizeUserId: entry.prizeId }
    default:
      return {}
  }
}

/** Whether there is something to buy. If another user has signed in meanwhile, there isn't. */
export function hasGoods(entry: Entry) {
  const { source, shoppingCarItemIds: goods, shoppingGuideOrderId, prizeId, bargainId } = entry
  const isListed = Array.isArray(goods) ? goods.length > 0 : Boolean(goods)
  return Boolean(source && (shoppingGuideOrderId ?? prizeId ?? (isListed || numberOf(bargainId) > 0)))
}

/**
 * The step target of the purchase. For a single item it is the same as in the SKU selector, but not for a bargain or a relay,
 * which have prices of their own.
 */
export function targetOf(entry: Entry) {
  const { source, bargainId, groupPurchaseHallId } = entry
  const { spuId } = (entry.shoppingCarItemIds ?? {}) as Partial<SingleSpu>
  if (!spuId || numberOf(bargainId) > 0) return targets.purchase(JSON.stringify(goodsFields(entry)))
  return targets.purchase(source === Source.Relay ? `${groupPurchaseHallId} ${spuId}` : spuId)
}

export const relationIdOf = ({ prizeId, relationId }: Entry) =>
  prizeId ?? (numberOf(relationId) > 0 ? relationId : '')

/** Whether the offer is for this buyer alone, and can only be ordered once. */
export const isOwnOffer = ({ shoppingGuideOrderId, prizeId, bargainId }: Entry) =>
  Boolean(shoppingGuideOrderId ?? prizeId) || numberOf(bargainId) > 0

export const isInPoints = ({ source }: Entry) => source === Source.Points || source === Source.Exchange

const needsRemark = (spuId?: Id) => appConfig.remarkRequiredSpuIds.includes(String(spuId))

/** The first shop that still lacks a remark which its goods require. */
export function shopToRemark(entry: Entry, shops: PricedShop[], remarks: Remarks) {
  const goodsIds = [...listOf(entry.goodsIds), (entry.shoppingCarItemIds as SingleSpu | undefined)?.spuId]
  if (!goodsIds.some(needsRemark)) return undefined
  return shops.find(
    ({ shopId, spuList }) =>
      listOf(spuList).some(({ spuId }) => needsRemark(spuId)) && !remarks[shopId]?.trim(),
  )
}

/**
 * The chosen pick-up point as long as the shop still has it, or else its only one. If the chosen one has closed, another must
 * not take its place unasked, even if it is the only one left.
 */
export function pickUpPointOf({ shopTakeAddressList }: PricedShop, chosenId?: Id) {
  const points = listOf(shopTakeAddressList)
  if (chosenId === undefined && points.length === 1) return points[0]
  return points.find(({ id }) => String(id) === String(chosenId))
}

export const unitsIn = ({ shopList }: PreOrder) =>
  listOf(shopList)
    .flatMap(({ spuList }) => listOf(spuList))
    .reduce((units, { quantity }) => units + numberOf(quantity), 0)

/** What the buyer may pay with points: a part of ordinary goods, or the freight of points goods. */
export function pointsUseOf(
  entry: Entry,
  { availableDeductionPoint, freightPoints, freightPointsSwitch }: PreOrder,
) {
  if (!(numberOf(availableDeductionPoint) > 0)) return undefined
  if (!isInPoints(entry)) return 'goods'
  const paysFreight =
    entry.source === Source.Points && !isOff(freightPointsSwitch) && numberOf(freightPoints) > 0
  return paysFreight ? 'freight' : undefined
}
