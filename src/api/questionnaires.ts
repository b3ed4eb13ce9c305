import type { Id } from './records/result'
import { requestApi } from './request'

/* Questionnaires of the middle platform. `saveAnswer` of customers.ts saves the answers. */

export interface QuestionnaireInfo {
  title?: string
  /** The questions, as the JSON text of a list. */
  text?: string
  /** A designer's link, where the user goes on to afterwards. */
  linkUrl?: string
}

/** Reads a questionnaire. `onRefused` runs when the user closes the dialog of a refusal. */
export const getCentreType = (data: { id: Id; memberCard?: Id }, onRefused?: () => void) =>
  requestApi<QuestionnaireInfo | null>('/vrm-customer-admin/wxQuesquestionnaire/getById', 'post', data, {
    dialogFinishCallBack: onRefused,
  })
