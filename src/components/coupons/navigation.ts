import { UseType, type CouponEvent } from '@/api/records/store-coupon'
import { ALWAYS_PUSHED, openLink } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { appConfig } from '@/config/settings'
import { showToast } from '@/platform/dialogs'
import { openProgram } from '@/platform/outside'
import { getCurrentPages, navigateBack, pageUrl, reLaunch, withQuery } from '@/platform/pages'

export const WALLET = '/pages/coupon/coupon-user-list/index'
/** The wallet's tab on which a store coupon of this type lies. */
export const walletTabOf = (useType?: string) =>
  pageUrl(WALLET, { navTabCur: useType === UseType.Parking ? 2 : 1 })
export const STORE_WALLET = walletTabOf()
export const COUPON_ORDERS = '/pages/coupon/coupon-nopay-list/index'

/** Opens the gym's WeChat mini program, where gym coupons are used. */
export async function goToGym() {
  const path = withQuery('pages/loading/loading', { clubId: appConfig.gymClubId })
  const isOpened = appConfig.gymProgramId && (await openProgram(appConfig.gymProgramId, path))
  if (!isOpened) void showToast('打开失败')
}

/** Goes back to the lowest page with this route (no leading slash), or restarts the app there. */
export function navCoupon(route: string) {
  const pages = getCurrentPages()
  const index = pages.findIndex((page) => page.route === route)
  if (index < 0) reLaunch(`/${route}`)
  else navigateBack(pages.length - index - 1)
}

/** "去使用" of an activity's coupon. */
export function goToUse({ useType, eventPicUrl }: Pick<CouponEvent, 'useType' | 'eventPicUrl'>) {
  if (useType === UseType.Gym) void goToGym()
  else if (eventPicUrl) openLink(eventPicUrl, ALWAYS_PUSHED)
  else toPage(walletTabOf(useType))
}
