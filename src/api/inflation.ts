import type { Flag } from './records/design'
import type { Amount, Id, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* The coupon inflation game: tasks earn chances, and each chance makes the user's coupon worth more. */

export interface SwellTask {
  id: Id
  /** 2 invite, 3 browse, 4 exchange points, 5 order. */
  stageType?: number | string
  /** JSON text of the task's settings. */
  typeConfig?: string
  mainTitle?: string
  subTitle?: string
  isComplete?: Flag
  shopId?: Id
}

export interface SwellAct {
  id: Id
  name?: string
  /** 0 not published, 1 not started, 2 running, 3 ended. */
  status?: number | string
  headImg?: string
  /** The link of the rules page. */
  rule?: string
  /** The picture of the stages before and after the coupon is taken. */
  unreceiveImg?: string
  receiveImg?: string
  /** How often a user may join. */
  joinNum?: number | string
  couponInflateUser?: {
    joinNum?: number | string
    isDraw?: Flag
    /** Counts from 1. */
    stage?: number | string
    chance?: number | string
    isAllTaskComplete?: Flag
  } | null
  couponInflateUserTaskList?: SwellTask[] | null
}

export interface InflateResult {
  money?: Amount
  newCouponName?: string
  condAmount?: Amount
  expDate?: string
}

/** About the inviter. `code` 1: there is nothing more for the helper to do. */
export interface HelpResult {
  headImg?: string
  nickName?: string
  reason?: string
  code?: number | string
}

export interface Invitation {
  headImg?: string
  nickName?: string
  createTime?: string
}

const GAME = '/mallmarket/couponinflategame'
const get = <Data>(path: string, query: object) => request<Data | null>(`${GAME}/${path}`, 'get', query)

export const actApi = (query: { actId: Id }) => requestApi<SwellAct | null>(`${GAME}/act`, 'get', query)
/** Spends a chance, which makes the coupon worth more. */
export const inflateApi = (query: { actId: Id }) => get<InflateResult>('inflate', query)
/** Takes the coupon of the current stage. */
export const drawApi = (query: { actId: Id }) =>
  get<{ couponName?: string; userCouponId?: Id }[]>('draw', query)
/** Helps the friend whose link the user has opened. */
export const helpApi = (query: { userTaskId: Id }) => get<HelpResult>('help', query)

/** The friends who have helped with an invite task. */
export const inviteListApi = (query: {
  current: number
  size: number
  activityId: Id
  inviteId?: Id | null
  userTaskId: Id
}) => get<Records<Invitation>>('invite/page', query)

export const taskCompleteApi = (data: { userTaskId: Id }, options?: RequestOptions) =>
  requestApi(`${GAME}/taskComplete`, 'post', data, options)
