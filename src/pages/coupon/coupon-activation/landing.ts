import type { ActivatedCoupon } from '@/api/records/store-coupon'
import { WALLET, walletTabOf } from '@/components/coupons/navigation'
import { pageUrl } from '@/platform/pages/url'

/** The wallet, on the tab where the activated coupons lie. */
export function walletFor(coupons: ActivatedCoupon[]) {
  const flagged = coupons.find(({ popFlag }) => Number(popFlag))
  if (Number(flagged?.popFlag) === 1) return pageUrl(WALLET, { key: flagged?.evtscd })
  return walletTabOf(coupons.length === 1 ? coupons[0].useType : undefined)
}
