import { UseType, type ActivatedCoupon } from '@/api/records/store-coupon'
import { WALLET } from '@/components/coupons/navigation'
import { pageUrl } from '@/platform/pages/url'

/** The wallet, on the tab where the activated coupons lie. */
export function walletFor(coupons: ActivatedCoupon[]) {
  const flagged = coupons.find(({ popFlag }) => Number(popFlag))
  if (Number(flagged?.popFlag) === 1) return pageUrl(WALLET, { key: flagged?.evtscd })
  const isParking = coupons.length === 1 && coupons[0].useType === UseType.Parking
  return pageUrl(WALLET, { navTabCur: isParking ? 2 : 1 })
}
