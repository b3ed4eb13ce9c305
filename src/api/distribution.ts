import type { PageQuery, Records } from './records/result'
import { request } from './request'

type Fields = Record<string, unknown>

/* What affiliates earn by sharing */

export const distributionConfig = () => request<Fields>('/mallapi/distributionconfig', 'get')

/** The user's commission in sums. */
export const distributionuser = () => request<Fields>('/mallapi/distributionuser', 'get')

export const distributionorderPage = (query: PageQuery) =>
  request<Records<Fields>>('/mallapi/distributionorder/page', 'get', query)

export const userRecord = () => request<Fields>('/mallapi/userrecord', 'get')
