import { ReportedError } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { tell } from '@/platform/dialogs'

/** What a step of the game has brought. A response without a result is no success, whatever its code. */
export async function resultOf<Data>(call: Promise<ApiResult<Data | null>>): Promise<Data> {
  const response = await call
  const data = await unwrap(response)
  if (data) return data
  void tell(response.msg || '操作失败，请稍后再试')
  throw new ReportedError('A response without its result')
}
