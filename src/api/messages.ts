import type { Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

/* The message centre. Its names are short: import them as `messageApi`. */

export interface InternalMessage {
  id: Id
  title?: string
  content?: string
  /** "1" read, "2" deleted. */
  status?: string
  createTime?: string
  [field: string]: unknown
}

/** Whether there is something unread, for the floating button. */
export const getInfo = () =>
  requestApi<unknown>('/mallapi/pushinternalmsg/getInternalMsg', 'get', { tag: '1' })

export const getList = (query: PageQuery) =>
  requestApi<Records<InternalMessage>>('/mallapi/pushinternalmsg/page', 'get', query)

export const update = (data: { id: Id; status: '1' | '2' }) =>
  requestApi('/mallapi/pushinternalmsg/update', 'post', data, { showLoading: false })

export enum TemplateType {
  Messages = 1,
  SignIn = 3,
  Coupons = 4,
  GiftCards = 5,
  Wallet = 6,
  Distribution = 7,
}

/** Ids of the message templates that the user is asked to subscribe to before a page opens. */
export const getWxTemplate = (query: { type: TemplateType }) =>
  requestApi<string[]>('/mallapi/pushnotificationconfig/getWxTemplateIdsByType', 'get', query)

/* News of activities */

interface ActivityMessage {
  id: Id
  msgType?: string
  [field: string]: unknown
}

export const getActivityList = (query: PageQuery & { msgType: string }) =>
  request<Records<ActivityMessage>>('/mallapi/msgactivitydiscount/page', 'get', query)

/** The newest of each type. */
export const getSelectNewMsgByType = () =>
  request<ActivityMessage[]>('/mallapi/msgactivitydiscount/selectNewMsgByType', 'get')
