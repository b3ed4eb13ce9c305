import { advertisementinfo, type Placement } from '@/api/adverts'
import { unwrap } from '@/api/request'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'

/** The advert of a placement. A failed request is silent and keeps the last one. */
export const useAdvert = (bigClass: Placement, options?: LoadOptions) =>
  useLoader(() => unwrap(advertisementinfo({ bigClass })), options)
