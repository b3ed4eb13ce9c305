import type { Amount, Id } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* The middle platform's own record of customers, who have their member id there */

interface Customer {
  channel: 'QINGHE'
  custId: Id
}

/** A new customer's progress, stored as the value of a tag. */
export const newPersonApi = (
  data: Omit<Customer, 'custId'> & { custId?: Id; keys: string },
  options?: RequestOptions,
) =>
  requestApi<{ list: { tag: string }[] } | null>(
    '/vrm-customer-api/rest?method=vrm.cust.tags.getByCust',
    'post',
    data,
    options,
  )

export const getBirthDayDialogInfo = (data: Customer) =>
  request<{ totalAmount?: Amount } | null>(
    '/vrm-customer-api/rest?method=vrm.cust.activity.bdayactivity',
    'post',
    data,
    { quiet: true },
  )

/* Completing the member profile in exchange for benefits */

export interface MemberProfile {
  custName: string
  birthDay: string
  /** "M" male, any other value female. */
  sex: string
  addr: string
}

interface CustomerRecord {
  custId?: Id
  custType?: string
  custmbmer?: Partial<Record<keyof MemberProfile, string | null>> | null
}

export interface Benefit {
  /** "01": money. */
  groupId?: string
  balance?: Amount
  typeName?: string
  simpleUsageRule?: string
}

const customerApi = <Data>(method: string, data: object) =>
  requestApi<Data>(`/vrm-customer-api/rest?method=vrm.${method}`, 'post', { ...data, channel: 'QINGHE' })

/** Finds a customer by phone number. */
export const authInfo = (phone?: string) =>
  customerApi<CustomerRecord | null>('customer.auth', { authKey: phone, authType: '2' })

/** Saves the member's profile. */
export const add = (data: MemberProfile & { custId: Id }) => customerApi('customer.update', data)

const benefitActivity = (act: string) => (data: { custId: Id; inviter?: string }) =>
  customerApi<Benefit[] | null>('cust.activity.realtime', { ...data, act, store: '288' })

/** The benefits on offer; `inviter` is the customer's type. */
export const getWelfare = benefitActivity('BENEFIT-BASE')
/** Claims them; `inviter` is the names of the completed fields, joined by ",". */
export const addInfo = benefitActivity('BENEFIT-FULL')

interface Answers {
  questionnaireId: Id
  /** The form with its answers, as a JSON text. */
  answer_json: string
  answer_title: string
  /** A guest has none of these. */
  member_phone?: string
  member_appid?: string
  member_card?: Id
  memberNickName?: string
}

export const saveAnswer = (data: Answers) =>
  requestApi('/vrm-customer-admin/wxQuesquestionnaire/saveAnswer', 'post', data)
