import { segment, withClickId } from './parts'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'
import type { ShopInfo } from './shops'

export interface Favourite {
  id: Id
  /** One of the two, by the favourite's type; neither when it has been deleted since. */
  goodsSpu?: GoodsSpu | null
  shopInfo?: ShopInfo | null
}

export interface Footprint {
  id: Id
  createTime?: string
  goodsSpu?: GoodsSpu | null
}

/** Type "1" goods, "2" shops, "3" a back-in-stock reminder. */
export const userCollectAdd = (data: { type: '1' | '2' | '3'; relationIds: Id[] }) =>
  requestApi<{ id: Id }[]>('/mallapi/usercollect', 'post', withClickId(data))

export const userCollectDel = (id: Id) => requestApi(`/mallapi/usercollect/${segment(id)}`, 'delete')

export const userCollectPage = (query: PageQuery & { type: string | number }) =>
  request<Records<Favourite> | null>('/mallapi/usercollect/page', 'get', query)

/** The goods that the user has looked at. */
export const userFootprintPage = (query: PageQuery) =>
  request<Records<Footprint> | null>('/mallapi/userfootprint/page', 'get', query)

export interface Parcel {
  id: Id
  /** The id of its order. */
  orderIds?: Id
  picUrl?: string
  statusDesc?: string
  routeInfo?: string
}

export interface RollList {
  logisticsList?: Parcel[] | null
  collectList?: (Favourite & { collectNum?: Amount })[] | null
  footprintList?: Footprint[] | null
}

/** The latest parcels, favourites and footprints, for the personal tab. */
export const getRoll = () => requestApi<RollList | null>('/mallapi/usercollect/rollList', 'get')
