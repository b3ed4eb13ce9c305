import { ReportedError } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { tell } from '@/platform/dialogs'

/** Reads the prize from a draw's response. One without a prize is no refusal, because the draw may have counted. */
export async function drawnBy<Result>(call: Promise<ApiResult<Result | null>>): Promise<Result> {
  const result = await unwrap(call)
  if (result) return result
  void tell('抽奖结果加载失败')
  throw new ReportedError('A draw without its result')
}
