import { readStorage, writeStorage } from '@/platform/storage'

const HOUR = 60 * 60 * 1000

/**
 * Whether an advert of this kind may show now: at most `intervalNumber` times in `intervalTime` hours. A yes counts
 * as a showing. An advert without limits always shows.
 */
export function isShowAdvert(
  intervalTime: number | string | undefined,
  intervalNumber: number | string | undefined,
  kind: 'screen' | 'advert',
) {
  const limit = Number(intervalNumber)
  const span = Number(intervalTime) * HOUR
  if (!limit || !span) return true
  const key = `advert-shown-${kind}` as const
  const recent = (readStorage(key) ?? []).filter((time) => time > Date.now() - span)
  if (recent.length >= limit) return false
  writeStorage(key, [...recent, Date.now()])
  return true
}
