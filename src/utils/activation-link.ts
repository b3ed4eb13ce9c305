import { appConfig } from '@/config/settings'
import { ownOrigin } from '@/platform/system'
import { getUrlParam } from './query'

const PATH = '/cfshop-h5/ma/couponActivation'

/**
 * The coupon number in the link that is printed on coupons: "" when the link has none, undefined for any other text.
 * The link names the production API or this build's; an empty setting stands for the app's own origin.
 */
export function couponNumberOfLink(text: string) {
  const hosts = [appConfig.productionUrl, appConfig.basePath].map((host) => host || ownOrigin())
  if (!hosts.some((host) => text.startsWith(host + PATH))) return undefined
  return getUrlParam(text, 'id') ?? ''
}
