import { globalData } from '@/store/global-data'
import type { ApiResult, Id, Success } from './records/result'

/**
 * An id as one segment of a path, whatever it holds. Browsers read "%2e%2e" as ".." and would leave the path, so
 * dots alone are encoded twice: such an id finds nothing.
 */
export function segment(id: Id) {
  const text = encodeURIComponent(id)
  return /^\.{1,2}$/.test(text) ? text.replaceAll('.', '%252E') : text
}

/** The data with the id of the advert click that opened the app, empty without one. */
export const withClickId = <Data extends object>(data?: Data) =>
  ({ ...data, clickId: globalData.gdtVid }) as Data

/**
 * Tells a success, whose data can be read then, from a refusal. It reads the code alone, which comes as number or text;
 * `unwrap` also finds a refusal that has the code 0.
 */
export const succeeded = <Data>(response?: ApiResult<Data> | null): response is Success<Data> =>
  Number(response?.code) === 0
