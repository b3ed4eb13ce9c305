import { refusal } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showToast, tell } from '@/platform/dialogs'

/**
 * Returns the data of a response of the marketing service, if the response says `ok`. Any other is a refusal: its
 * message is shown (or `toast`, if the caller has its own words), and the promise rejects.
 */
export async function accepted<Data>(call: Promise<ApiResult<Data>>, toast?: string): Promise<Data> {
  const response = await call
  if (response.ok || Number(response.code) !== 0) return unwrap(response)
  const content = toast || response.msg || '操作失败，请稍后再试'
  throw refusal(content, () => (toast ? showToast(toast) : tell(content)))
}
