import type { Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* The message centre. Its names are short: import them as `messageApi`. */

export interface InternalMessage {
  id: Id
  /** 1 trade and logistics, 2 interaction, 3 account, 4 service. */
  type?: number | string
  title?: string
  createTime?: string
  /** 0 or missing: the type's icon; else `icorUrl`. */
  icorType?: number | string | null
  icorUrl?: string
  /** "0": `notice` with the small picture `noticeUrl`; "1": the large picture `imageUrl`. */
  contentType?: number | string
  notice?: string
  noticeUrl?: string
  imageUrl?: string
  imageClickPath?: string
  clickPath?: string
  jumpText?: string
  /** "0" unread, "1" read, "2" deleted. */
  status?: number | string
}

/** Whether there is something unread, for the floating button. */
export const getInfo = () =>
  requestApi<{ isShow?: number | string; total?: number | string } | null>(
    '/mallapi/pushinternalmsg/getInternalMsg',
    'get',
    { tag: '1' },
  )

export const getList = (query: PageQuery & { type?: string }) =>
  requestApi<Records<InternalMessage>>('/mallapi/pushinternalmsg/page', 'get', query)

export const update = (data: { id: Id; status: '1' | '2' }, options?: RequestOptions) =>
  requestApi('/mallapi/pushinternalmsg/update', 'post', data, options)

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

export interface ActivityMessage {
  id: Id
  /** "0" offers, "1" service notices; any other logistics. */
  msgType?: string
  title?: string
  releaseTime?: string
  description?: string
  activityImgUrl?: string
  /** A designer's link. */
  activitySmallPageLink?: string
}

export const getActivityList = (query: PageQuery & { msgType: string }) =>
  request<Records<ActivityMessage>>('/mallapi/msgactivitydiscount/page', 'get', query)

/** Kept for a list of the message types, each with its newest message. */
export const getSelectNewMsgByType = () =>
  request<ActivityMessage[]>('/mallapi/msgactivitydiscount/selectNewMsgByType', 'get')
