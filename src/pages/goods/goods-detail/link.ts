import type { Id } from '@/api/records/result'
import { GOODS_DETAIL } from '@/app/navigate'
import { pageUrl, type Query } from '@/platform/pages'
import { namedIn } from '@/utils/scene'

/** The values of the page's query. */
export function readLink(query: Query) {
  const id = namedIn(query, query.id)
  const { skuId, customerGoodsId, customerId, sharer_user_code, source_module } = query

  /** The keys that only belong to the page's first goods, not to similar ones that the user switches to. */
  const offerFor = (goodsId: Id): Partial<Query> =>
    String(goodsId) === id ? { skuId, customerGoodsId, customerId } : {}

  return {
    id,
    sourceModule: source_module ?? '',
    offerFor,
    /** The URL that opens one of the page's goods again, as after a sign-in. */
    urlOf: (goodsId: Id) =>
      pageUrl(GOODS_DETAIL, { id: goodsId, ...offerFor(goodsId), sharer_user_code, source_module }),
  }
}

export type GoodsLink = ReturnType<typeof readLink>
