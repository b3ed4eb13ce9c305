import { segment } from './parts'
import type { Flag } from './records/design'
import type { RoomIds } from './records/feed'
import type { GoodsSku, GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'
import type { ShopInfo } from './shops'

/* Bargains: friends cut the price */

/** What a friend took off the price. */
export interface BargainCut {
  id?: Id
  nickName?: string
  headimgUrl?: string
  cutPrice?: Amount
  createTime?: string
  /** With a new cut only: other items that the friend could start on. */
  bargainInfos?: BargainInfo[] | null
}

/** One user's bargain on an item. */
export interface BargainUser {
  id: Id
  bargainId: Id
  bargainHallId: Id
  /** Its owner. */
  userId?: Id
  headimgUrl?: string
  /** "0" in progress, "1" at the lowest price, "2" expired. */
  status?: Flag
  /** "1": ordered already. */
  isBuy?: Flag
  havBargainAmount?: Amount
  cutNum?: Amount
  /** Friends that it still takes to the lowest price. */
  needPeopleNum?: Amount
  validEndTime?: string
  /** The viewer's own cut, if they have made one. */
  bargainCut?: BargainCut | null
  /** In the user's list. */
  bargainInfo?: BargainInfo | null
}

export interface BargainInfo {
  id: Id
  bargainHallId?: Id
  name?: string
  picUrl?: string
  /** What the goods are worth, and what they cost after the last cut. Cutting starts from the SKU's price. */
  cutGoodsValue?: Amount
  bargainPrice?: Amount
  goodsSpu?: GoodsSpu | null
  goodsSku?: GoodsSku | null
  shopInfo?: ShopInfo | null
  /** Bargains started so far, and how many items are left. */
  launchNum?: Amount
  limitNum?: Amount
  needPeopleNum?: Amount
  /** See `floorBuy`. */
  cutPeopleNum?: Amount
  /** "0": can be bought at any price; "1": at the lowest one only; "3": after `cutPeopleNum` cuts. */
  floorBuy?: Flag
  /** "0": closed. */
  enable?: Flag
  /** "0" not started, "1" running, "2" ended. */
  status?: Flag
  validEndTime?: string
  shareTitle?: string
  /** The viewer's own, or the one that was asked for. */
  bargainUser?: BargainUser | null
}

export interface BargainHall {
  id: Id
  /** The same hall, as checkout and analytics name it. */
  bargainHallId?: Id
  hallName?: string
  picUrl?: string[] | null
  bgColor?: string
  cutRuleBgColor?: string
  endTime?: string
  /** The rules, as HTML. */
  description?: string
  bargainInfos?: BargainInfo[] | null
}

/** The hall that is open now. Its page and its block know it by different names. */
export const bargainInfoPage1 = () => request<BargainHall | null>('/mallapi/bargainhall/nowlist', 'get')
export const bargainhallNowSpuList = bargainInfoPage1

/* Flash sales */

export interface SeckillCategory {
  id: Id
  name?: string
  /** Behind the page's bar, and under it. */
  picUrl?: string[] | null
}

/** Some hours of a day in which goods are sold at a flash price. */
export interface SeckillHall {
  id: Id
  seckillName?: string
  /** "2026-01-31", and the hour at which it starts. */
  hallDate?: string
  hallTime?: Amount
  /** Seconds until it starts, and until it ends. */
  beginSecond?: Amount
  remainSecond?: Amount
  categoryId?: Id
  listSeckillInfo?: SeckillInfo[] | null
}

/** A SKU in a hall. */
export interface SeckillInfo {
  id: Id
  seckillHallId?: Id
  /** Its place in the hall, by which its page opens. Some lists name it in one way, some in the other. */
  seckillHallInfoId?: Id
  seckillHallInfo?: { id?: Id } | null
  seckillHall?: SeckillHall | null
  name?: string
  picUrl?: string
  goodsSpu?: GoodsSpu | null
  goodsSku?: GoodsSku | null
  shopInfo?: ShopInfo | null
  originalPrice?: Amount
  salesPrice?: Amount
  seckillPrice?: Amount
  /** Units on offer, and units sold. */
  limitNum?: Amount
  seckillNum?: Amount
  /** The rules, as text. */
  seckillRule?: string
  shareTitle?: string
}

/** The halls of a day, given as "2026-01-31". */
export const seckillhallList = (query: { curDate: string; categoryId?: Id }) =>
  request<SeckillHall[] | null>('/mallapi/seckillhall/list', 'get', query)

export const getSeckillCategory = () =>
  request<SeckillCategory[] | null>('/mallapi/seckillcategory/list', 'get')

export const seckillinfoPage = (query: PageQuery & { seckillHallId: Id; categoryId?: Id; shopId?: Id }) =>
  request<Records<SeckillInfo>>('/mallapi/seckillinfo/page', 'get', query)

export const seckillInfoGet = (id: Id) =>
  requestApi<SeckillInfo | null>(`/mallapi/seckillinfo/${segment(id)}`, 'get')

export const nowSeckillSpus = (query: { categoryId?: Id; num: number }) =>
  request<SeckillInfo[] | null>('/mallapi/seckillhall/nowSpus', 'get', query)

/** The current halls, with their goods. */
export const getSeckillhallProductList = () =>
  request<SeckillHall[] | null>('/mallapi/seckillhall/nowList', 'get')

/* Group relay: neighbours order together, and fetch the goods at one place */

export interface GroupPurchaseInfo {
  id: Id
  spuId: Id
  skuId: Id
  shopId?: Id
  name?: string
  picUrl?: string
  groupPrice?: Amount
  /** How many are left. */
  limitNum?: Amount
  /** 1: recommended by the shop's manager. */
  isSuggest?: Flag
  /** How many were bought, and by whom. */
  groupNum?: Amount
  headimgUrls?: string[] | null
  goodsSpu?: GoodsSpu | null
  goodsSku?: GoodsSku | null
  /** The user's line in the hall's cart. */
  shoppingCartQuantity?: Amount | null
  shoppingCartId?: Id | null
}

export interface GroupPurchaseHall {
  id: Id
  hallName?: string
  /** 0 not started, 1 running, 2 ended. */
  status?: Flag
  beginTime?: string
  endTime?: string
  /** The rules, as HTML. */
  description?: string
  picUrl?: string
  shareTitle?: string
  sharePic?: string
  /** How many users have looked, and how many have joined. */
  view?: Amount
  joinHallNum?: Amount
  pickupTime?: string
  deliveryPlace?: string
  groupPurchaseInfos?: GroupPurchaseInfo[] | null
}

/** The hall with the given id, or the one that runs now; null when there is none. */
export const groupPurchaseHallList = (query: { id?: Id }, options?: RequestOptions) =>
  requestApi<GroupPurchaseHall | null>('/mallapi/grouppurchasehall/nowlist', 'get', query, options)

/** An order in the hall, for all to see. */
export interface GroupRecord {
  nickName?: string
  imgUrl?: string
  createTime?: string
  orderItems?: { spuName?: string; quantity?: Amount }[] | null
}

export const groupRecords = (query: { id: Id }) =>
  request<GroupRecord[] | null>('/mallapi/grouppurchasehall/groupRecords', 'get', query)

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
  requestApi<Records<LiveRoom>>('/mallapi/liveInfo/page', 'get', query)

/** Kept for a shop's home that shows its live room. */
export const liveRoomInfoListByShop = (shopId: Id) =>
  requestApi<LiveRoom | null>(`/mallapi/wxmalive/roominfo/${segment(shopId)}`, 'get')
