import { nextTick } from 'vue'
import type { Id } from '@/api/records/result'
import { GOODS_DETAIL } from '@/app/navigate'
import { getCurrentPages, onUnload, pageUrl, usePage, type Query } from '@/platform/pages'
import { LOGIN_PAGE } from '@/utils/login'
import { namedIn } from '@/utils/scene'
import { removeSharerUserCode, saveSharerUserCode } from '@/utils/sharer'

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

/** Keeps the sharer's code while the page that brought it is open, and through a sign-in that starts there. */
export function useSharerCode() {
  const { options, route } = usePage()
  saveSharerUserCode(options)

  onUnload(async () => {
    // The page that takes this one's place is on the stack only after this hook.
    await nextTick()
    const pages = getCurrentPages()
    if (pages.at(-1)?.route === LOGIN_PAGE) return
    removeSharerUserCode()
    for (const page of pages) {
      if (page.route === route || page.options.sharer_user_code) saveSharerUserCode(page.options)
    }
  })
}
