import type { BargainCut, BargainInfo, BargainUser } from './campaigns'
import { segment } from './parts'
import type { Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

/* The bargains of users. The halls, which the home tab asks for, are in `campaigns.ts`. */

/** `id` names the bargain that the page was opened for; without it the viewer's own is returned. */
export const bargainInfoGet = (query: { bargainId: Id; bargainHallId: Id; id?: Id }) =>
  requestApi<BargainInfo | null>('/mallapi/bargaininfo', 'get', query)

/** Starts a bargain. */
export const bargainUserSave = (data: { bargainId: Id; bargainHallId: Id }) =>
  requestApi('/mallapi/bargainuser', 'post', data)

export const bargainUserGet = (id: Id) =>
  request<BargainUser | null>(`/mallapi/bargainuser/${segment(id)}`, 'get')

/** The user's own bargains; all of them without a `status`. */
export const bargainUserPage = (query: PageQuery & { status?: string }) =>
  requestApi<Records<BargainUser>>('/mallapi/bargainuser/page', 'get', query)

export const bargainCutPage = (query: PageQuery & { bargainUserId?: Id }) =>
  requestApi<Records<BargainCut>>('/mallapi/bargaincut/page', 'get', query)

/** Cuts the price of a friend's bargain. */
export const bargainCutSave = (data: { bargainUserId: Id; bargainHallId: Id }) =>
  requestApi<BargainCut>('/mallapi/bargaincut', 'post', data)
