import type { GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request } from './request'

interface PointsRecord {
  id: Id
  amount?: number
  description?: string
  createTime?: string
}

export const pointsRecordPage = (query: PageQuery) =>
  request<Records<PointsRecord>>('/mallapi/pointsrecord/page', 'get', query)

interface StorePoints {
  point: Amount
  expireinfo?: unknown
  cust_accnt_logs: Record<string, unknown>[]
}

/** The member's points account in the stores' own system, whose pages are numbered by `page` and `pageSize`. */
export const erpPointsRecordPage = (query: object) =>
  request<StorePoints>('/mallapi/userinfo/getUserSalePayMessage', 'get', query)

export const pointsShoppingMallPage = (query: PageQuery) =>
  request<Records<GoodsSpu>>('/mallapi/goodsspu/pointsShoppingMallPage', 'get', query)

/* Signing in daily */

interface SignRecord {
  [field: string]: unknown
}

export const userSign = () => request<SignRecord>('/mallapi/signrecord/user', 'post')
export const getSignRecord = () => request<SignRecord>('/mallapi/signrecord/user', 'get')

/** The rewards by day. */
export const signConfigPage = (query: PageQuery) =>
  request<Records<Record<string, unknown>>>('/mallapi/signconfig/page', 'get', query)
