import { pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import { looks, lookOf } from '../../pictures/looks'
import type { Area } from '../../routes'
import type { ShopKey } from '../../shops'
import type { DemoGoods } from '../../state/goods'

/** The bar code that two goods share. Every other is "69000000", the goods' id and a check digit. */
const SHARED_CODE = '6900000000007'

/** Each shop is a group by its key, and so are the gift boxes. */
const isInGroup = (goods: DemoGoods, id: string) =>
  id === 'gifts' ? goods.name.includes('礼盒') : goods.shop === id

const lists: Area = ({ catalogue, content, prices }) => {
  content.addAdverts('GOODS_RANK', { imgUrl: pictured('rank/hot-list') })

  const bestSellers = () => catalogue.listed().sort((a, b) => b.saleNum - a.saleNum)

  return {
    'GET /mallapi/goodsspu/listByIds': ({ query, user }) =>
      query.ids
        .split(',')
        .flatMap((id) => catalogue.find(id) ?? [])
        .map((goods) => prices.priced(goods, user)),

    'GET /mallapi/goodsspu/getSpuByBarCode': ({ query, user }) => {
      const ids =
        query.barCode === SHARED_CODE ? ['5029', '5030'] : [/^69000000(\d{4})\d$/.exec(query.barCode)?.[1]]
      const found = ids.flatMap((id) => catalogue.find(id) ?? [])
      return found.length ? found.map((goods) => prices.priced(goods, user)) : undefined
    },

    'GET /mallapi/goodsspu/selectHot': ({ user }) =>
      bestSellers()
        .slice(0, 10)
        .map((goods) => prices.priced(goods, user)),

    'GET /mallapi/goodsgroup/getGoodGroupListByIds': ({ query }) =>
      query.ids.split(',').flatMap((id) => {
        const name = id === 'gifts' ? '精选礼盒' : lookOf(id)?.label
        return name ? { id, name } : []
      }),

    'GET /mallapi/goodsspu/pageByGroupId': ({ query, user }) => {
      const groups = query.goodsGroupIds.split(',')
      const found = bestSellers().filter((goods) => groups.some((id) => isInGroup(goods, id)))
      return pageOf(found, query, (goods) => prices.priced(goods, user))
    },

    /** Each shop has a ranking by its key; so has the whole store, as "all". */
    'GET /mallapi/rankInfo/:id': ({ params, user }) => ({
      name: `${looks[params.id as ShopKey]?.label ?? '全馆'}热卖榜`,
      summary: '按近 30 天销量排序，每日更新',
      rankSpuList: bestSellers()
        .filter(({ shop }) => [shop, 'all'].includes(params.id))
        .slice(0, 20)
        .map((goods) => ({ spuId: goods.id, goodsSpu: prices.priced(goods, user) })),
    }),

    'GET /mallapi/rankInfo/rankByCateId': ({ query, user }) =>
      bestSellers()
        .filter(({ categoryThird }) => categoryThird === query.cateId)
        .map((goods) => ({
          ...prices.priced(goods, user),
          spuId: goods.id,
          topDays: 12,
          saleNumStr: `热卖${goods.saleNum}件`,
        })),
  }
}

export default lists
