import type { GoodsSpu } from '@/api/records/goods'
import { formatImg750 } from '@/utils/filters'
import { listOf } from '@/utils/values'

/** The pictures of the gallery's slides. A video stands before them, and has the second picture as its cover. */
export function slidesOf({ picUrls, videoAddress }: GoodsSpu) {
  const [main = '', ...others] = listOf(picUrls)
  return [...(videoAddress ? [others[0] ?? main] : []), main, ...others].map(formatImg750)
}
