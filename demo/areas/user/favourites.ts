import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { inDays } from '../../state/basics'
import { FavouriteType, type Favourite } from '../../state/favourites'
import type { Member } from '../../state/members'

const SHIPPED = '2'
/** How many entries each card of the personal tab rolls through. */
const ROLLED = 4

/** Favourites, footprints, and the latest of them for the personal tab. */
const area: Area = ({ catalogue, favourites, footprints, members, orders, prices }) => {
  const { first } = members
  for (let id = 5020; id < 5032; id++) favourites.add(first, FavouriteType.Goods, String(id))
  for (const id of ['5018', '5010']) favourites.add(first, FavouriteType.Goods, id)
  for (const id of ['305', '306']) favourites.add(first, FavouriteType.Shop, id)
  for (let age = 14; age > 0; age--) footprints.add(first, String(5001 + age * 2), inDays(-age * 0.43))

  function goodsOf(member: Member, id: string) {
    const goods = catalogue.find(id)
    return goods && prices.priced(goods, member)
  }

  /** Other shoppers, of whom the store keeps no records. */
  const fansOf = (id: string) => (Number(id) * 37) % 330

  const view = (member: Member) => (favourite: Favourite) => {
    const { type, relationId: id } = favourite
    return type === FavouriteType.Shop
      ? {
          ...favourite,
          shopInfo: { selfSupport: Number(id) % 2, collectCount: fansOf(id), ...catalogue.shop(id) },
        }
      : { ...favourite, collectNum: fansOf(id), goodsSpu: goodsOf(member, id) }
  }

  const favouritesOf = (member: Member, type: string) =>
    favourites
      .of(member)
      .filter((each) => each.type === type)
      .map(view(member))

  const footprintsOf = (member: Member) =>
    footprints.of(member).map((each) => ({ ...each, goodsSpu: goodsOf(member, each.spuId) }))

  const parcelsOf = (member: Member) =>
    orders
      .of(member)
      .filter(({ status, deliveryWay }) => status === SHIPPED && deliveryWay === '1')
      .map(({ id, listOrderItem, orderLogistics }) => ({
        id: `7${id}`,
        orderIds: id,
        picUrl: listOrderItem[0].picUrl,
        statusDesc: orderLogistics?.statusDesc ?? '运输中',
        routeInfo: '快件已到达杭州转运中心',
      }))

  return {
    'POST /mallapi/usercollect': ({ member, body: { type, relationIds } }) => {
      if (!Array.isArray(relationIds) || !relationIds.length) refuse('请选择要收藏的内容')
      const check = type === FavouriteType.Shop ? catalogue.shop : catalogue.get
      return relationIds.map((id) => favourites.add(member(), String(type), check(id).id))
    },

    'DELETE /mallapi/usercollect/:id': ({ member, params }) => favourites.remove(member(), [params.id]),

    'GET /mallapi/usercollect/page': ({ member, query }) => pageOf(favouritesOf(member(), query.type), query),

    'GET /mallapi/userfootprint/page': ({ member, query }) => pageOf(footprintsOf(member()), query),

    'GET /mallapi/usercollect/rollList': ({ member }) => ({
      logisticsList: parcelsOf(member()).slice(0, ROLLED),
      collectList: favouritesOf(member(), FavouriteType.Goods).slice(0, ROLLED),
      footprintList: footprintsOf(member()).slice(0, ROLLED),
    }),
  }
}

export default area
