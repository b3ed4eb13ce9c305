import { withHeadStart } from '@/api/ahead'
import { goodsGet } from '@/api/goods'
import { succeeded } from '@/api/parts'
import type { Id } from '@/api/records/result'
import type { RequestOptions } from '@/api/request'
import type { Query } from '@/platform/pages'
import { preloadPicture } from '@/platform/preload'
import { saveSharerUserCode } from '@/store/sharer'
import { readLink } from './link'
import { slidesOf } from './slides'

export const goodsRequest = withHeadStart(
  ([id, skuId, customerGoodsId]: [id: Id, skuId?: Id, customerGoodsId?: Id], options?: RequestOptions) =>
    goodsGet(id, skuId, customerGoodsId, options),
)

/** Fetches the goods of a link, and its first picture, while the page is still loading. */
export async function fetchGoodsAhead(query: Query, options?: RequestOptions) {
  const { id, offerFor } = readLink(query)
  if (!id) return
  // The request contains the code of the user who has shared the link, so that is read first.
  saveSharerUserCode(query)
  const { skuId, customerGoodsId } = offerFor(id)
  const response = await goodsRequest.sendAhead([id, skuId, customerGoodsId], options)
  if (succeeded(response) && response.data) void preloadPicture(slidesOf(response.data)[0])
}
