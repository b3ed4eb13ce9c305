import { segment } from './parts'
import type { Flag } from './records/design'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { requestApi, type RequestOptions } from './request'

/* Events that the stores hold for their members: sign-up, ticket, refund and appraisal */

/** One time slot of an activity's day. */
export interface ActivityTimeSlot {
  id: Id
  /** The activity to sign up for on this day. */
  activityId?: Id
  /** "YYYY-MM-DD" */
  activityDate?: string
  sessionsBeginTime?: string
  sessionsEndTime?: string
  /** Places left. */
  activityResidualNum?: Amount | null
}

export interface MemberActivityInfo {
  id?: Id
  name?: string
  activityPicUrl?: string
  /** For cards and posters; they take the main picture without it. */
  sharePicUrl?: string
  activityBeginTime?: string
  activityEndTime?: string
  /** Seconds until it begins. */
  beginSecond?: Amount | null
  /** What this member can do with it: see `ActivityStatus`. */
  apiStatus?: Amount | null
  /** 1 free, 2 with points, 3 with money, 4 with both. */
  registrationMethod?: Amount | null
  /** Yuan and points for one person. */
  registrationAmount?: Amount | null
  registrationPoints?: Amount | null
  /** The most people that may sign up at once. */
  registrationPeopleOnec?: Amount | null
  /** Asks for a VIP invitation code before the sign-up. */
  isInvitationCode?: Flag | null
  /** Codes of the card levels that may take part, joined by ",". */
  cust?: string | null
  activityResidualNum?: Amount | null
  activitySignUpNum?: Amount | null
  activityAppraisesNum?: Amount | null
  /** Avatars of members who have signed up. */
  headimgList?: string[] | null
  sponsor?: string
  activityLocation?: string
  contactPerson?: string
  contactNumber?: string
  /** HTML */
  activityDetails?: string | null
  /** The QR code of the members' WeChat group. */
  qrCode?: string | null
  /** Code of the store that holds it. */
  marketStore?: string
  /** 1: the detail page lists the time slots. */
  sessionMode?: Flag | null
  memberActivitySessionsList?: ActivityTimeSlot[] | null
  /** Every slot of every day. */
  parameterMemberActivitySessionsList?: ActivityTimeSlot[] | null
  /** The member's own sign-up. */
  activityOrderId?: Id | null
}

/** A sign-up of one member for one time slot, for one or more people. */
export interface ActivityOrder {
  id: Id
  activityId?: Id
  /** See `OrderStatus`. */
  status?: Amount
  createTime?: string
  name?: string
  phone?: string
  peopleNum?: Amount
  /** Tickets that are still good, and may be refunded. */
  usableNum?: Amount | null
  /** For the whole order. */
  paymentPoints?: Amount | null
  paymentPrice?: Amount | null
  hasRefundPoints?: Amount | null
  hasRefundPrice?: Amount | null
  isAppraises?: Flag | boolean | null
  /** Seconds left to pay. */
  outTime?: Amount | null
  /** The time slot as text. */
  memberActivitySessions?: string
  memberActivityInfo?: MemberActivityInfo | null
}

export interface MemberActivityAppraises {
  id?: Id
  activityId?: Id
  goodsScore?: Amount
  content?: string
  picUrls?: string[] | null
  headimgUrl?: string
  nickName?: string
  createTime?: string
}

/* Activities */

interface ListQuery {
  /** "1" current activities, "2" past ones. */
  apiType: string
  isShow: 1
}

/** All activities for a card level, or those of one day, which are paged by other names. */
export const memberactivityinfo = (
  query: ListQuery &
    (
      | { current: number; size: number; cust: string }
      | { activityTime: string; pageNo: number; pageSize: number }
    ),
) => requestApi<Records<MemberActivityInfo> | null>('/mallapi/memberactivityinfo/page', 'get', query)

export const memberactivityDetail = (id: Id, options?: RequestOptions) =>
  requestApi<MemberActivityInfo | null>(
    `/mallapi/memberactivityinfo/${segment(id)}`,
    'get',
    undefined,
    options,
  )

/** The days that have activities. */
export const activityCalendar = (query: { cust: string }) =>
  requestApi<{ date: string }[] | null>('/mallapi/memberactivityinfo/activityCalendar', 'get', query)

export const getsession = (query: { activityId: Id; activityDate: string }) =>
  requestApi<ActivityTimeSlot[] | null>('/mallapi/memberactivitysessions/getsession', 'get', query)

export interface Invitation {
  vipInvitationCode?: string
  /** The holder's own price for one person. */
  saleRegistrationAmount?: Amount | null
  saleRegistrationPoints?: Amount | null
}

/** Responds with nothing for a code that is not accepted. */
export const Invitationcode = (query: { activityId: Id; vipInvitationCode: string }) =>
  requestApi<Invitation | null>('/mallapi/memberactivityinvitecode/getInviteCode', 'get', query)

/* Sign-ups. `payActivityOrder` of payments.ts pays them. */

export interface SignUp {
  activityId: Id
  activitySessionsId: Id
  name: string
  phone: string
  vipInvitationCode: string
  peopleNum: number
  paymentPoints?: Amount | null
  paymentPrice?: Amount | null
  remark: string
  registrationPeopleOnec?: Amount | null
  activityResidualNum?: Amount | null
}

export const signUp = (data: SignUp) =>
  requestApi<ActivityOrder | null>('/mallapi/memberactivityorder/signUp', 'post', data)

export const memberactivityorder = (id: Id, options?: RequestOptions) =>
  requestApi<ActivityOrder | null>(`/mallapi/memberactivityorder/${segment(id)}`, 'get', undefined, options)

/** Despite its name, the member's sign-ups. */
export const myAppraisesPage = (query: PageQuery & { status?: string }) =>
  requestApi<Records<ActivityOrder> | null>('/mallapi/memberactivityorder/page', 'get', query)

export const cancel = (id: Id) => requestApi(`/mallapi/memberactivityorder/cancel/${segment(id)}`, 'put')

export const refund = (data: { orderId: Id; refundQuantity: number }) =>
  requestApi('/mallapi/memberactivityorder/refund', 'post', data)

/* Appraisals */

export const goodsAppraisesPage = (query: PageQuery & { activityId: Id }) =>
  requestApi<Records<MemberActivityAppraises> | null>('/mallapi/memberactivityappraises/page', 'get', query)

/** The member's own appraisal of the activity. */
export const myappraises = (query: PageQuery & { activityId: Id }) =>
  requestApi<MemberActivityAppraises | null>('/mallapi/memberactivityappraises/myappraises', 'get', query)

export const addAppraises = (
  data: Required<Pick<MemberActivityAppraises, 'goodsScore' | 'content' | 'picUrls'>> & { activityId?: Id },
) => requestApi('/mallapi/memberactivityappraises', 'post', data)
