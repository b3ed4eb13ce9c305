import { advertisementinfo, type Placement } from '@/api/adverts'
import { ReportedError } from '@/api/errors'
import { unwrap } from '@/api/request'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'
import { HEAD_TIMEOUT } from './settled'

/** The advert of a placement. A failed request is silent and keeps the last one. */
export const useAdvert = (bigClass: Placement, options?: LoadOptions) =>
  useLoader(() => unwrap(advertisementinfo({ bigClass })), options)

const giveUp = () =>
  new Promise<never>((_resolve, reject) => {
    setTimeout(() => reject(new ReportedError('too late for the head of a page')), HEAD_TIMEOUT)
  })

/** An advert above the page's main content. If it comes late, it doesn't show, as it would push the content down. */
export const useHeadAdvert = (bigClass: Placement, options?: LoadOptions) =>
  useLoader(() => Promise.race([unwrap(advertisementinfo({ bigClass })), giveUp()]), options)
