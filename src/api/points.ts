import type { GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

export interface PointsRecord {
  id: Id
  /** Negative for points that were taken away. */
  amount?: Amount
  description?: string
  createTime?: string
}

/** The mall's own records. `recordType` "7" are those of daily sign-ins. */
export const pointsRecordPage = (query: PageQuery & { recordType?: '7' }) =>
  request<Records<PointsRecord> | null>('/mallapi/pointsrecord/page', 'get', query)

export interface PointsMovement {
  occur_date?: string | null
  memo?: string | null
  /** The order number, despite its name. */
  orderItemId?: Id | null
  amount?: Amount
}

export interface PointsStatement {
  point?: Amount
  /** A sentence about the points that expire next. */
  expireinfo?: string | null
  cust_accnt_logs?: PointsMovement[] | null
}

/** The member's points account in the stores' own system. */
export const erpPointsRecordPage = (
  query: { page: number; pageSize: number } & Pick<PageQuery, 'ascs' | 'descs'>,
) => request<PointsStatement | null>('/mallapi/userinfo/getUserSalePayMessage', 'get', query)

/** The member's points movements at one brand counter. */
export const getTransactionstHistory = <Movement = PointsMovement>(query: {
  brandId?: Id
  shopId?: Id
  pageNo: number
  pageSize: number
}) => requestApi<Movement[] | null>('/mallapi/brandvipmember/getTransactionstHistory', 'get', query)

/* Spending points */

/** "3": goods; "5": mall coupons. */
export type PointsSpuType = '3' | '5'

export const pointsShoppingMallPage = (
  query: PageQuery & { spuType?: PointsSpuType; points?: Amount; memberLevelLimit?: string },
) => request<Records<GoodsSpu> | null>('/mallapi/goodsspu/pointsShoppingMallPage', 'get', query)

/** The price levels of points goods; each can be sent back as `points`. */
export const pointsGrading = (query: { spuType?: PointsSpuType }) =>
  requestApi<Amount[] | null>('/mallapi/goodsspu/pointsGrading', 'get', query)

/** The price levels of a store's coupon activities. */
export const getpointlevel = (data: {
  channel: 'QINGHE'
  custId?: Id | null
  position: string
  eventTypeCode: string
  mktid: number
}) =>
  requestApi<Amount[] | null>('/vrm-activity-api/rest?method=vrm.activity.api.info.getpointlevel', 'post', {
    ...data,
  })

/* Signing in daily */

export interface SignRecord {
  /** Days in a row, ending with the last sign-in. */
  continuDays?: Amount
  cumulateDays?: Amount
  /** The time of the last sign-in. */
  updateTime?: string | null
}

export interface SignReward {
  /** The day's caption. */
  name?: string
  /** Its points. */
  posts?: Amount
  sort?: number
}

/** Responds with the day's reward, or without data when nothing was granted. */
export const userSign = () => request<SignReward | null>('/mallapi/signrecord/user', 'post')
export const getSignRecord = () => request<SignRecord | null>('/mallapi/signrecord/user', 'get')

/** The rewards by day. */
export const signConfigPage = (query: PageQuery) =>
  request<Records<SignReward> | null>('/mallapi/signconfig/page', 'get', query)
