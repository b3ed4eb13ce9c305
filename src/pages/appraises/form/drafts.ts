import type { Appraisal } from '@/api/orders'
import type { OrderInfo, OrderItem } from '@/api/records/order'
import { listOf } from '@/utils/values'

export interface Draft {
  item: OrderItem
  entry: Appraisal
}

export interface FollowUp {
  parentId?: string
  /** The item of the appraisal that is followed up, where the link names it. */
  orderItemId?: string
}

export const isAppraised = ({ appraisesStatus }: OrderInfo) =>
  Boolean(appraisesStatus) && String(appraisesStatus) !== '0'

/** One draft for each item of the order, or for the one item that a follow-up names. */
export function draftsOf(order: OrderInfo, { parentId, orderItemId }: FollowUp): Draft[] {
  const items = listOf(order.listOrderItem).filter(
    ({ id }) => !parentId || !orderItemId || String(id) === orderItemId,
  )
  return items.map((item) => ({
    item,
    entry: {
      orderId: order.id,
      orderItemId: item.id,
      spuId: item.spuId,
      skuId: item.skuId,
      specInfo: item.specInfo,
      goodsScore: Number(item.goodsScore) || 0,
      serviceScore: Number(item.serviceScore) || 0,
      logisticsScore: Number(item.logisticsScore) || 0,
      ...(parentId && { parentId }),
    },
  }))
}

/** Lists show the first follow-up only, so a blank one for another item would hide the one that was written. */
export function entriesToPost(drafts: Draft[]) {
  const entries = drafts.map(({ entry }) => entry)
  if (entries.length === 1) return entries
  return entries.filter(({ parentId, content, picUrls }) => !parentId || content?.trim() || picUrls?.length)
}
