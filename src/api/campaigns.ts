import { segment } from './parts'
import type { RoomIds } from './records/feed'
import type { GoodsSku, GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request } from './request'

/* Bargains: friends cut the price */

export interface BargainUser {
  id: Id
  bargainId: Id
  bargainHallId: Id
  userId?: Id
  [field: string]: unknown
}

export interface BargainInfo {
  id: Id
  bargainHallId?: Id
  name?: string
  picUrl?: string
  /** What it costs before any cut, and after the last one. */
  cutGoodsValue?: Amount
  bargainPrice?: Amount
  goodsSpu?: GoodsSpu
  goodsSku?: GoodsSku
  /** Absent while the user has not started one. */
  bargainUser?: BargainUser
  [field: string]: unknown
}

interface BargainHall {
  id: Id
  description?: string
  bargainInfos: BargainInfo[]
}

/** `id` names the user's own bargain when the page was opened from one. */
export const bargainInfoGet = (query: { bargainId: Id; bargainHallId: Id; id?: Id }) =>
  request<BargainInfo>('/mallapi/bargaininfo', 'get', query, { showLoading: true })

export const bargainUserSave = (data: { bargainId: Id; bargainHallId: Id }) =>
  request('/mallapi/bargainuser', 'post', data, { showLoading: true })

export const bargainUserGet = (id: Id) => request<BargainUser>(`/mallapi/bargainuser/${segment(id)}`, 'get')

interface BargainCut {
  id: Id
  nickName?: string
  headimgUrl?: string
  cutPrice?: Amount
}

export const bargainCutPage = (query: PageQuery) =>
  request<Records<BargainCut>>('/mallapi/bargaincut/page', 'get', query, { showLoading: true })

export const bargainCutSave = (data: { bargainUserId: Id; bargainHallId: Id }) =>
  request<BargainCut>('/mallapi/bargaincut', 'post', data, { showLoading: true })

/** The hall that is open now. Its page and its block know it by different names. */
export const bargainInfoPage1 = () => request<BargainHall | null>('/mallapi/bargainhall/nowlist', 'get')
export const bargainhallNowSpuList = bargainInfoPage1

/* Flash sales */

export interface SeckillHall {
  id: Id
  hallDate: string
  hallTime: string
  /** Seconds until it starts, and until it ends. */
  beginSecond?: number
  remainSecond?: number
  categoryId?: Id
  listSeckillInfo?: SeckillInfo[]
}

export interface SeckillInfo {
  id: Id
  seckillHallId?: Id
  seckillHallInfoId?: Id
  seckillHall?: SeckillHall
  name?: string
  picUrl?: string
  goodsSpu?: GoodsSpu
  goodsSku?: GoodsSku
  originalPrice?: Amount
  salesPrice?: Amount
  seckillPrice?: Amount
  limitNum?: number
  seckillNum?: number
  progress?: number
  [field: string]: unknown
}

/** The halls of a day, given as "2026-01-31". */
export const seckillhallList = (query: { curDate: string; categoryId?: Id }) =>
  request<SeckillHall[]>('/mallapi/seckillhall/list', 'get', query)

export const getSeckillCategory = () =>
  request<{ id: Id; name: string }[]>('/mallapi/seckillcategory/list', 'get')

export const seckillinfoPage = (query: PageQuery & { seckillHallId: Id }) =>
  request<Records<SeckillInfo>>('/mallapi/seckillinfo/page', 'get', query)

export const seckillInfoGet = (id: Id) =>
  request<SeckillInfo>(`/mallapi/seckillinfo/${segment(id)}`, 'get', undefined, { showLoading: true })

export const nowSeckillSpus = (query: { categoryId?: Id; num: number }) =>
  request<SeckillInfo[] | null>('/mallapi/seckillhall/nowSpus', 'get', query)

export const getSeckillhallProductList = () =>
  request<SeckillHall[] | null>('/mallapi/seckillhall/nowList', 'get')

/* Group relay: neighbours order together */

interface GroupPurchaseHall {
  id: Id
  groupPurchaseInfos: Record<string, unknown>[]
}

/** The hall with the given id, or the one that runs now; undefined when there is none. */
export const groupPurchaseHallList = (query: { id?: Id }) =>
  request<GroupPurchaseHall | null>('/mallapi/grouppurchasehall/nowlist', 'get', query, { showLoading: true })

interface GroupRecord {
  nickName: string
  imgUrl: string
  createTime: string
  orderItems: unknown[]
}

export const groupRecords = (query: { id: Id }) =>
  request<GroupRecord[]>('/mallapi/grouppurchasehall/groupRecords', 'get', query, { showLoading: true })

/* Live rooms */

export interface LiveRoom extends RoomIds {
  id: Id
  name?: string
  coverImg?: string
  /** "101" live, "102" announced, "103" ended. */
  liveStatus?: string
  /** "0": the replay may be watched. */
  closeReplay?: string
  goods?: { coverImgUrl?: string }[]
  [field: string]: unknown
}

export const liveRoomInfoList = (query: PageQuery & { liveStatus: string; name?: string }) =>
  request<Records<LiveRoom>>('/mallapi/liveInfo/page', 'get', query, { showLoading: true })

export const liveRoomInfoListByShop = (shopId: Id) =>
  request<LiveRoom | null>(`/mallapi/wxmalive/roominfo/${segment(shopId)}`, 'get', undefined, {
    showLoading: true,
  })
