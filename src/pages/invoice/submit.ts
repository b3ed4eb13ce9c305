import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { isUserLogin } from '@/utils/login'

/**
 * Sends requests for an invoice. One that gets no response may have been taken all the same, and the next is then
 * refused: the history says how things stand.
 */
export function useRequest() {
  let isUnclear = false

  return async (call: Promise<ApiResult>) => {
    try {
      await unwrap(call)
    } catch (error) {
      isUnclear ||= isUnconfirmed(error)
      if (isUnclear && isUserLogin())
        void offerToCheck('开票申请可能已提交，请先查看开票历史', '/pages/invoice/parkApply/history')
      throw error
    }
  }
}
