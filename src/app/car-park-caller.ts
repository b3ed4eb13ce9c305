import { getPrePayRequest } from '@/api/parking'
import type { RequestOptions } from '@/api/request'
import { getDeviceId } from '@/platform/device-id'
import { getUserInfo } from '@/store/user'

/* The ids that identify the user to the car parks. If the stores' system has no id for a member, WeChat's is used. */

const custId = () => getUserInfo()?.erpCid || getUserInfo()?.openId || ''
const openId = () => getUserInfo()?.openId || getDeviceId()

export const caller = () => ({ channel: 'QINGHE' as const, custId: custId(), openId: openId() })

export const contact = () => ({ openId: openId(), mobile: getUserInfo()?.phone ?? '' })

/** What a stay in the eastgate store's car park costs, with its payment. */
export function askEastgateFee(orderNo: string, options?: RequestOptions) {
  const { openId = '', phone = '' } = getUserInfo() ?? {}
  return getPrePayRequest({ orderNo, custId: custId(), openId, phone }, options)
}
