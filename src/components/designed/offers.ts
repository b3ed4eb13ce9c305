import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { getNewcustomerPop, type NewCustomerPop } from '@/api/pop-ups'
import type { PageSettings } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import { isUser, UserState } from '@/app/session'
import { appEvents } from '@/platform/hub'
import { isShowAdvert } from '@/utils/advert'
import { isOn, listOf } from '@/utils/values'

/* What a designed page offers to its user by its settings. Both kinds of hosts use this. */

export const isMember = () => isUser() === UserState.Member

export interface NewCustomerOffer {
  /** Set when there are goods for the user. */
  goods?: NewCustomerPop
  lotteryId?: Id
}

const GOODS = 1
const LOTTERY = 2

/** The offer for a new member; undefined when the page has none or the request fails. */
export async function newCustomerOffer(settings?: PageSettings): Promise<NewCustomerOffer | undefined> {
  const info = settings?.newcustomerinfo
  if (!isOn(info?.isShow) || !isMember()) return undefined
  const response = await attempt(getNewcustomerPop({ id: info?.newcustomerId }))
  if (!succeeded(response)) return undefined
  const { data } = response
  const type = Number(data?.activityType)
  if (type === GOODS && listOf(data?.newCustomerGoodsList).length) return { goods: data! }
  return type === LOTTERY ? { lotteryId: data?.actId } : {}
}

/**
 * Whether the page's advert dialog comes up now, which counts as a showing unless `isAhead` is set. Emits `showBottomBar`
 * when it does not.
 */
export function offersAdvert(
  page: Id,
  settings: PageSettings | undefined,
  dialogIsShowing: boolean,
  isAhead = false,
) {
  const isOffered =
    dialogIsShowing &&
    isOn(settings?.showAdvertDialog) &&
    isShowAdvert(settings?.intervalTime, settings?.intervalNumber, page, { isAhead })
  if (!isOffered) appEvents.emit('showBottomBar')
  return isOffered
}
