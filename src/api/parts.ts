import { globalData } from '@/store/global-data'
import type { ApiResult, Id } from './records/result'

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

/** The server writes the code of success as number or text. */
export const succeeded = (response?: ApiResult | null) => response != null && Number(response.code) === 0
