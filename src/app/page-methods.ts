import type { OfflineCoupon } from '@/api/records/store-coupon'
import type { Page } from '@/platform/pages'

/** The methods that pages expose (`defineExpose`) for other pages to call, in alphabetical order. */
export interface PageMethods {
  /** The coupons that are marked for giving. */
  chosenCoupons(): OfflineCoupon[]
  /** A shop's home shows its own coupons. */
  shopCoupon(): unknown
  /** Marks an activity in the coupon centre as taken. */
  statusChange(eventId: string): unknown
  /** Called when a bank card has been added. */
  updataBankList(): unknown
}

/** Calls a method of a page. A page that is gone, or does not expose the method, is skipped. */
export function callPage<Name extends keyof PageMethods>(
  page: Page | undefined,
  name: Name,
  ...values: Parameters<PageMethods[Name]>
) {
  return page?.methods[name]?.(...(values as never[])) as ReturnType<PageMethods[Name]> | undefined
}
