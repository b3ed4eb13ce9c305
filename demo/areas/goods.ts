import { randomUUID } from 'node:crypto'
import { bestSellers, findGoods, goods } from '../goods'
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

const HOT_WORDS = ['赣南脐橙', '羊绒围巾', '轻量跑鞋', '挂耳咖啡', '降噪耳机']

export const goodsArea: Area = () => ({
  'GET /mallapi/goodsspu/getGoodsById': ({ query }) => {
    const found = findGoods(query.id)
    if (!found) throw new Refusal(1, '商品不存在或已下架')
    return found
  },

  'GET /mallapi/goodsspu/listByIds': ({ query }) => query.ids.split(',').flatMap((id) => findGoods(id) ?? []),

  /** A goods item's bar code is "69000000", its id and a check digit. */
  'GET /mallapi/goodsspu/getSpuByBarCode': ({ query }) => {
    const found = findGoods(/^69000000(\d{4})\d$/.exec(query.barCode)?.[1] ?? '')
    return found ? [found] : null
  },

  /** Each shop is a group, and has a ranking, by its key; so has the whole store, as "all". */
  'GET /mallapi/goodsspu/pageByGroupId': ({ query }) =>
    pageOf(
      bestSellers.filter(({ shop }) => query.goodsGroupIds.split(',').includes(shop)),
      query,
    ),

  'GET /mallapi/rankInfo/:id': ({ params }) => ({
    rankSpuList: bestSellers
      .filter(({ shop }) => [shop, 'all'].includes(params.id))
      .map((goodsSpu) => ({ spuId: goodsSpu.id, goodsSpu })),
  }),

  'GET /mallapi/os/getHitSearchList': ({ query }) => ({
    request_id: randomUUID(),
    result: HOT_WORDS.slice(0, Number(query.hit)).map((name) => ({ name })),
  }),

  'GET /mallapi/goodsspu/page': ({ query }) => {
    const found = goods.filter(({ shopId }) => !query.shopId || shopId === query.shopId)
    if (query.descs === 'sale_num') found.sort((a, b) => Number(b.saleNum) - Number(a.saleNum))
    return pageOf(found, query)
  },
})
