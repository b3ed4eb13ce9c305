import { unwrap } from '@/api/request'
import { getRecommendMixedList } from '@/api/search'
import type { LoadOptions } from '@/composables/load-on'
import { usePagedFeed } from '@/composables/paged-feed'

/** The mixed recommendation feed, page by page. */
export const useMixedFeed = ({
  businessType,
  ...options
}: LoadOptions & { businessType?: () => string | undefined } = {}) =>
  usePagedFeed(
    (page) => unwrap(getRecommendMixedList({ ...page, businessType: businessType?.() || 'all' })),
    {
      size: 20,
      ...options,
    },
  )
