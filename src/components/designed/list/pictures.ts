import type { PageBlock } from '@/api/records/design'
import { formatImg750 } from '@/utils/filters'

/** The number of blocks that a page renders in its first frame. */
export const FIRST_FRAME = 3

interface Pictured {
  imageUrls?: unknown
  swiperList?: { imageUrl?: string }[]
}

/** The URL of the first picture of each block that has one. */
export const picturesOf = (entries: PageBlock[]) =>
  entries.flatMap(({ data }) => {
    const { imageUrls, swiperList } = (data ?? {}) as Pictured
    const url: unknown = Array.isArray(imageUrls) ? imageUrls[0] : swiperList?.[0]?.imageUrl
    return typeof url === 'string' ? formatImg750(url) : []
  })
