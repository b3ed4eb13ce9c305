import { ReportedError } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showToast, tell } from '@/platform/dialogs'

/**
 * The data of a response of the marketing service. One that is not `ok` is a refusal like any other: it is shown, as a
 * toast if the caller has words for it, and rejects.
 */
export async function accepted<Data>(call: Promise<ApiResult<Data>>, toast?: string): Promise<Data> {
  const response = await call
  const data = await unwrap(response)
  if (response.ok) return data
  const content = toast ?? response.msg ?? '操作失败，请稍后再试'
  if (toast) void showToast(toast)
  else void tell(content)
  throw new ReportedError(content)
}
