import { findGoods, goods } from '../goods'
import { Refusal } from '../protocol'
import type { Area } from '../store'

/** One page of a list, as the list endpoints answer with it. */
export function pageOf<Entry>(
  entries: Entry[],
  { current = '1', size = '10', searchCount }: Record<string, string>,
) {
  const start = (Number(current) - 1) * Number(size)
  return {
    records: entries.slice(start, start + Number(size)),
    total: searchCount === 'false' ? 0 : entries.length,
    current: Number(current),
  }
}

export const goodsArea: Area = () => ({
  'GET /mallapi/goodsspu/getGoodsById': ({ query }) => {
    const found = findGoods(query.id)
    if (!found) throw new Refusal(1, '商品不存在或已下架')
    return found
  },

  'GET /mallapi/goodsspu/listByIds': ({ query }) => query.ids.split(',').flatMap((id) => findGoods(id) ?? []),

  'GET /mallapi/goodsspu/page': ({ query }) => {
    const found = goods.filter(({ shopId }) => !query.shopId || shopId === query.shopId)
    if (query.descs === 'sale_num') found.sort((a, b) => Number(b.saleNum) - Number(a.saleNum))
    return pageOf(found, query)
  },
})
