import { segment, withClickId } from './parts'
import type { GoodsSpu } from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import { request } from './request'

interface GoodsEntry {
  id: Id
  goodsSpu?: GoodsSpu
}

/** Type "1" goods, "2" shops, "3" sold-out goods whose arrival the user wants to hear of. */
export const userCollectAdd = (data: { type: '1' | '2' | '3'; relationIds: Id[] }) =>
  request<{ id: Id }[]>('/mallapi/usercollect', 'post', withClickId(data), { showLoading: true })

export const userCollectDel = (id: Id) => request(`/mallapi/usercollect/${segment(id)}`, 'delete')

export const userCollectPage = (query: PageQuery) =>
  request<Records<GoodsEntry>>('/mallapi/usercollect/page', 'get', query)

export const userFootprintPage = (query: PageQuery) =>
  request<Records<GoodsEntry>>('/mallapi/userfootprint/page', 'get', query)
