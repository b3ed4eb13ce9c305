import type { Id } from '@/api/records/result'
import { GOODS_DETAIL } from '@/app/navigate'
import { pageUrl, type Query } from '@/platform/pages'
import { namedIn } from '@/utils/scene'

/** What the page's query says. */
export function readLink(query: Query) {
  const id = namedIn(query, query.id)
  const { skuId, customerGoodsId, customerId, sharer_user_code, source_module } = query

  /** These keys belong to the goods that the page was opened with, and go with no sibling. */
  const offerFor = (goodsId: Id): Partial<Query> =>
    String(goodsId) === id ? { skuId, customerGoodsId, customerId } : {}

  return {
    id,
    sourceModule: source_module ?? '',
    offerFor,
    /** The URL that opens a goods of this page again, as after a sign-in. */
    urlOf: (goodsId: Id) =>
      pageUrl(GOODS_DETAIL, { id: goodsId, ...offerFor(goodsId), sharer_user_code, source_module }),
  }
}

export type GoodsLink = ReturnType<typeof readLink>
