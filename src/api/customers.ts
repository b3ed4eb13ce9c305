import type { Id } from './records/result'
import { request } from './request'

/* The middle platform's own record of customers, who have their member id there */

interface Customer {
  channel: 'QINGHE'
  custId: Id
}

/** How far a new customer has come: the value of a tag. */
export const newPersonApi = (data: Customer & { keys: string }) =>
  request<{ list: { tag: string }[] } | null>(
    '/vrm-customer-api/rest?method=vrm.cust.tags.getByCust',
    'post',
    data,
    { showLoading: true },
  )

export const getBirthDayDialogInfo = (data: Customer) =>
  request<Record<string, unknown> | null>(
    '/vrm-customer-api/rest?method=vrm.cust.activity.bdayactivity',
    'post',
    data,
    { errModalHide: true },
  )

interface Answers {
  questionnaireId: Id
  /** The form with its answers, as a JSON text. */
  answer_json: string
  answer_title: string
  member_phone: string
  member_appid: string
  member_card: Id
  memberNickName: string
}

export const saveAnswer = (data: Answers) =>
  request('/vrm-customer-admin/wxQuesquestionnaire/saveAnswer', 'post', data, { showLoading: true })
