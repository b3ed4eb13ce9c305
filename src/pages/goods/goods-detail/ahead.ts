import { withHeadStart } from '@/api/ahead'
import { goodsGet } from '@/api/goods'
import type { GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import type { RequestOptions } from '@/api/request'
import { preloadPicture } from '@/platform/files'
import type { Query } from '@/platform/pages'
import { formatImg750 } from '@/utils/filters'
import { saveSharerUserCode } from '@/utils/sharer'
import { listOf } from '@/utils/values'
import { readLink } from './link'

export const goodsRequest = withHeadStart(
  ([id, skuId, customerGoodsId]: [id: Id, skuId?: Id, customerGoodsId?: Id], options?: RequestOptions) =>
    goodsGet(id, skuId, customerGoodsId, options),
)

/** The pictures of the gallery's slides. A video stands before them, and has the second picture as its cover. */
export function slidesOf({ picUrls, videoAddress }: GoodsSpu) {
  const [main = '', ...others] = listOf(picUrls)
  return [...(videoAddress ? [others[0] ?? main] : []), main, ...others].map(formatImg750)
}

/** Fetches the goods of a link, and its first picture, while the page is still loading. */
export async function fetchGoodsAhead(query: Query, options?: RequestOptions) {
  const { id, offerFor } = readLink(query)
  if (!id) return
  // The request names whoever has shared the link.
  saveSharerUserCode(query)
  const { skuId, customerGoodsId } = offerFor(id)
  const goods = (await goodsRequest.sendAhead([id, skuId, customerGoodsId], options))?.data
  if (goods) void preloadPicture(slidesOf(goods)[0])
}
