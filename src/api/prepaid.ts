import { segment } from './parts'
import type { OrderInfo } from './records/order'
import type { Id } from './records/result'
import { requestApi, type RequestOptions } from './request'

/* Orders that a friend pays */

/** The orders that were placed together, whoever bought them. */
export const getByOrderMainId = (orderMainId: Id, options?: RequestOptions) =>
  requestApi<OrderInfo[] | null>(
    `/mallapi/orderinfo/getByOrderMainId/${segment(orderMainId)}`,
    'get',
    undefined,
    options,
  )

/** The friends who have paid for the user. */
export const getHelpPayUserList = () =>
  requestApi<object[] | null>('/mallapi/orderinfo/getHelpPayUserList', 'get')
