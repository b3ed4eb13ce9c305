import { getSharerUserCode } from '@/store/sharer'
import type { WaterPrize } from './prizes'
import type { Amount, Id } from './records/result'
import type { GrowthState, OptionalPrize, TaskReward, WateringResult, WaterTask } from './records/water-tree'
import { request, requestApi } from './request'

/* The growth game of the marketing service. */

/** The game of the signed-in user; no data: the activity has not begun. */
export function waterTreeApi(query: { id?: Id; inviteCode?: string; shareUserId?: string }) {
  const sharer = getSharerUserCode()
  // The key's spelling is the server's.
  const data = sharer ? { ...query, shareUlserld: sharer } : query
  return request<GrowthState | null>('/mallmarket/water/waterTree', 'get', data)
}

export const waterApi = (id: Id) =>
  request<WateringResult>('/mallmarket/water/water', 'get', { warterInfoId: id })

export const viewPrizeApi = (query: { id: Id }) =>
  request<{ waterPrizes?: OptionalPrize[] }>('/mallmarket/water/viewPrize', 'get', query)

/** `id` is the activity's. */
export const selectPrizeApi = (data: { id?: Id; prizeId: Id }) =>
  requestApi('/mallmarket/water/selectPrize', 'post', data)

/** Opens a blind box that the user has won; every call opens one. */
export const openBlindBoxApi = (query: { actId?: Id; waterInfoId?: Id; prizeId?: Id }) =>
  requestApi<WaterPrize | null>('/mallmarket/water/blindBox', 'get', query)

export const taskListApi = (query: { waterInfoId: Id }) =>
  request<WaterTask[]>('/mallmarket/water/taskList', 'get', query)

export interface DoneTask extends TaskReward {
  waterInfoId?: Id
  /** The pictures of the activity's skin, as a JSON text. */
  templateComponent?: string
}

/** Completes a task of the day. */
export const doneApi = (query: { taskId: Id; channel?: string }) =>
  requestApi<DoneTask>('/mallmarket/watertaskuser/done', 'get', query)

export interface Invited extends TaskReward {
  waterUserVos?: { headImg?: string; nickName?: string }[]
}

/** The friends who helped today. */
export const shareApi = (query: { waterInfoId?: Id }) =>
  requestApi<Invited>('/mallmarket/watertaskuser/share', 'get', query)

export interface HelpedBrand {
  brandName?: string
  giveWaterNum?: number | string
  imgUrl?: string
  shopId?: Id
}

/** The brand whose shop a task sends the user to. */
export const brandHelpApi = (query: { taskId: Id }) =>
  requestApi<HelpedBrand>('/mallmarket/watertaskuser/brandHelp', 'get', query)

export interface RewardedOrder {
  orderNo?: string
  paymentPrice?: Amount
  paymentTime?: string
  rewardWater?: number | string
  refundStatus?: number | string
}

export const orderRewardApi = (query: { waterInfoId: Id }) =>
  requestApi<RewardedOrder[]>('/mallmarket/watertaskuser/orderReward', 'get', query)

/** What the user caught: packets with the currency, and points. */
export interface EnvelopeCatch {
  taskId?: Id
  redPacket: number
  points: number
}

export interface EnvelopeReward {
  points?: number | string
  propNum?: number | string
  /** Games left today. */
  joinNum?: number | string
}

/** Ends a red-packet rain, and pays out what the user has caught. */
export const redRainApi = (data: EnvelopeCatch) =>
  requestApi<EnvelopeReward>('/mallmarket/watertaskuser/redPackage', 'post', data)

/** Kept for water that the user collects without a task. */
export const receiveApi = (query: object) => requestApi('/mallmarket/water/receive', 'get', query)

/** Kept for a browse task that the server ends; today `doneApi` does so for every task. */
export const browseProductsApi = (query: object) =>
  requestApi('/mallmarket/watertaskuser/browseProducts', 'get', query)

/** Kept for trying an activity's settings by hand. */
export const testApi = (id: Id) => request('/mallmarket/water/test', 'get', { id })
