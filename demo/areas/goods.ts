import { randomUUID } from 'node:crypto'
import { pageOf } from '../paging'
import type { Area, Asked } from '../routes'
import type { DemoGoods } from '../state/goods'

const HOT_WORDS = ['赣南脐橙', '羊绒围巾', '轻量跑鞋', '挂耳咖啡', '降噪耳机']

const goodsArea: Area = ({ catalogue, prices }) => {
  const bestSellers = () => catalogue.listed().sort((a, b) => b.saleNum - a.saleNum)
  const pricedPage = (found: DemoGoods[], { query, user }: Asked) => {
    const page = pageOf(found, query)
    return { ...page, records: page.records.map((goods) => prices.priced(goods, user)) }
  }

  return {
    'GET /mallapi/goodsspu/getGoodsById': ({ query, user }) => prices.priced(catalogue.get(query.id), user),

    'GET /mallapi/goodsspuspec/tree': ({ query }) => catalogue.get(query.spuId).specTree,

    'GET /mallapi/goodsspu/listByIds': ({ query, user }) =>
      query.ids
        .split(',')
        .flatMap((id) => catalogue.find(id) ?? [])
        .map((goods) => prices.priced(goods, user)),

    /** A goods item's bar code is "69000000", its id and a check digit. */
    'GET /mallapi/goodsspu/getSpuByBarCode': ({ query, user }) => {
      const found = catalogue.find(/^69000000(\d{4})\d$/.exec(query.barCode)?.[1])
      return found && [prices.priced(found, user)]
    },

    /** Each shop is a group, and has a ranking, by its key; so has the whole store, as "all". */
    'GET /mallapi/goodsspu/pageByGroupId': (asked) => {
      const groups = asked.query.goodsGroupIds.split(',')
      return pricedPage(
        bestSellers().filter(({ shop }) => groups.includes(shop)),
        asked,
      )
    },

    'GET /mallapi/rankInfo/:id': ({ params, user }) => ({
      rankSpuList: bestSellers()
        .filter(({ shop }) => [shop, 'all'].includes(params.id))
        .map((goods) => ({ spuId: goods.id, goodsSpu: prices.priced(goods, user) })),
    }),

    'GET /mallapi/os/getHitSearchList': ({ query }) => ({
      request_id: randomUUID(),
      result: HOT_WORDS.slice(0, Number(query.hit)).map((name) => ({ name })),
    }),

    'GET /mallapi/goodsspu/page': (asked) => {
      const { descs, shopId } = asked.query
      const sorted = descs === 'sale_num' ? bestSellers() : catalogue.listed()
      return pricedPage(
        sorted.filter((goods) => !shopId || goods.shopId === shopId),
        asked,
      )
    },
  }
}

export default goodsArea
