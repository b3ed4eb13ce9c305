import type { Id } from '@/api/records/result'
import { readStorage, writeStorage } from '@/platform/storage'

const HOUR = 60 * 60 * 1000

/**
 * Whether an advert may show now: at most `intervalNumber` times in `intervalTime` hours. A yes counts as a showing, unless
 * `isAhead` is set. An advert without limits always shows. Each designed `page` counts its own dialog; without one it is the
 * open-screen advert.
 */
export function isShowAdvert(
  intervalTime: number | string | undefined,
  intervalNumber: number | string | undefined,
  page: Id = 'screen',
  { isAhead = false } = {},
) {
  const limit = Number(intervalNumber)
  const span = Number(intervalTime) * HOUR
  if (!limit || !span) return true
  const key = `advert-shown-${page}` as 'advert-shown-screen'
  const recent = (readStorage(key) ?? []).filter((time) => time > Date.now() - span)
  if (recent.length >= limit) return false
  if (!isAhead) writeStorage(key, [...recent, Date.now()])
  return true
}
