import { globalData } from '@/store/global-data'
import { getSharerUserCode } from '@/store/sharer'
import { goodsCall } from './first-calls'
import { segment, withClickId } from './parts'
import type {
  GoodsAppraisal,
  GoodsCategory,
  GoodsEnsure,
  GoodsSpec,
  GoodsSpu,
  RankedGoods,
} from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/** One goods item; a customer's own entry of it is named by `customerGoodsId`. */
export const goodsGet = (id: Id, skuId?: Id, customerGoodsId?: Id, options: RequestOptions = {}) =>
  request<GoodsSpu>(
    ...goodsCall({ id, skuId, customerGoodsId, scene: getSharerUserCode(), clickId: globalData.gdtVid }),
    options,
  )

/** The goods with a scanned bar code. */
export const goodsGetCode = (barCode: string) =>
  requestApi<GoodsSpu[] | null>('/mallapi/goodsspu/getSpuByBarCode', 'get', {
    ...withClickId({ barCode }),
    type: '1',
  })

export const goodsPage = (query: PageQuery) =>
  request<Records<GoodsSpu>>('/mallapi/goodsspu/page', 'get', query)

/** As `goodsPage`, with the loading indicator. */
export const goodsspu = (query: PageQuery & { shopId?: Id; brandSaleNumSort?: boolean }) =>
  requestApi<Records<GoodsSpu>>('/mallapi/goodsspu/page', 'get', query)

/** The popular goods that the search page lists. */
export const selectHot = () => request<GoodsSpu[]>('/mallapi/goodsspu/selectHot', 'get')

export const goodsSpecGet = (query: { spuId: Id }) =>
  requestApi<GoodsSpec[]>('/mallapi/goodsspuspec/tree', 'get', query)

/** Goods of some groups; `goodsGroupIds` joins their ids by ",". */
export const goodsGroupsGet = (query: PageQuery & { goodsGroupIds: string }) =>
  request<Records<GoodsSpu>>('/mallapi/goodsspu/pageByGroupId', 'get', query)

export const goodsGroupListByIds = (query: { ids: string }) =>
  request<{ id: Id; name: string; pic?: string }[]>('/mallapi/goodsgroup/getGoodGroupListByIds', 'get', query)

export const goodsCategoryTreeByLevel = (query: { parentId: Id; selectCategoryId?: Id; level: number }) =>
  requestApi<GoodsCategory[]>('/mallapi/goodscategory/treeWithBrandByLevel', 'get', query)

/** The service guarantees of a goods item. */
export const listEnsureBySpuId = (query: { spuId: Id }) =>
  requestApi<GoodsEnsure[]>('/mallapi/ensuregoods/listEnsureBySpuId', 'get', query)

export const goodscategory = (query: { parentId: Id }) =>
  requestApi<GoodsCategory[] | null>('/mallapi/goodscategory/categoryByParentId', 'get', query)

/** The best-selling goods of a category, the first place first. */
export const rankGoods = (query: { cateId: Id }) =>
  requestApi<RankedGoods[] | null>('/mallapi/rankInfo/rankByCateId', 'get', query)

export interface RankingEntry {
  spuId: Id
  goodsSpu?: GoodsSpu
}

export const getRanking = (id: Id) =>
  request<{ name?: string; summary?: string; rankSpuList?: RankingEntry[] } | null>(
    `/mallapi/rankInfo/${segment(id)}`,
    'get',
  )

/** The signed-in user's own appraisals. */
export const userAppraisesPage = (query: PageQuery) =>
  request<Records<GoodsAppraisal> | null>('/mallapi/goodsappraises/page/user', 'get', query)

export const goodsAppraisesPage = (query: PageQuery & { spuId: Id }) =>
  request<Records<GoodsAppraisal>>('/mallapi/goodsappraises/page', 'get', query)
