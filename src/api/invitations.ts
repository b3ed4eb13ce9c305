import type { ApiResult } from './records/result'
import { requestApi } from './request'

export interface InvitationRequest {
  /** The number that is registered with the membership card. */
  phone: string
  /** Who receives the invitation, and where. */
  userName: string
  telNum: string
  address: string
}

/** Applies for an invitation to the yearly celebration. */
export const yearcelebrationinvite = (data: InvitationRequest): Promise<ApiResult & { message?: string }> =>
  requestApi('/mallmarket/yearcelebrationinvite', 'post', data)
