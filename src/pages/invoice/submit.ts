import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'

/** Sends a request for an invoice. One that gets no answer may have been taken all the same. */
export async function sendRequest(call: Promise<ApiResult>) {
  try {
    await unwrap(call)
  } catch (error) {
    if (isUnconfirmed(error))
      void offerToCheck('开票申请可能已提交，请先查看开票历史', '/pages/invoice/parkApply/history')
    throw error
  }
}
