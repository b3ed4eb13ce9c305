import type { BargainInfo, BargainUser } from '@/api/campaigns'
import type { Id } from '@/api/records/result'
import { openCheckout, Source, writeHandOver } from '@/components/checkout/hand-over'
import { showToast } from '@/platform/dialogs'
import { pageUrl } from '@/platform/pages'
import { globalData } from '@/store/global-data'
import { timeUntil } from '@/utils/date'
import { difference, exactYuan, hasAmount, withCents } from '@/utils/money'
import { isOff, isOn, numberOf } from '@/utils/values'

/* The state of a bargain, and what can be done with it. */

export const DETAIL = '/pages/bargain/bargain-detail/index'

/** The detail page expects the hall's id under this name. */
export const detailUrl = (id: Id, hallId?: Id) => pageUrl(DETAIL, { id, conferencehall: hallId || undefined })

/** If the friend signs in as a new customer, this bargain's owner gets the credit. */
export const creditBargain = (id: Id) => void (globalData.sf = `bargainUserId:${id}`)

const isStatus = (status: unknown, code: string) => String(status) === code
export const isInProgress = (user?: BargainUser | null) => isStatus(user?.status, '0')
export const isCompleted = (user?: BargainUser | null) => isStatus(user?.status, '1')

/** Whether the bargain's prices are known. Without them, nothing can be shown or bought. */
export const isPriced = ({ goodsSku, bargainPrice }: BargainInfo) =>
  hasAmount(goodsSku?.salesPrice) && hasAmount(bargainPrice)

/** When a bargain runs out; one that is not started ends with its item. */
export const endOf = ({ bargainUser, validEndTime }: BargainInfo) => bargainUser?.validEndTime || validEndTime

/** Updates the bargain by the clock, if the server doesn't respond when it runs out. */
export function afterEnd(info: BargainInfo): BargainInfo {
  if (timeUntil(endOf(info)) >= 0) return info
  const { bargainUser: user } = info
  if (!user) return { ...info, status: '2' }
  return { ...info, bargainUser: isInProgress(user) ? { ...user, status: '2' } : user }
}

export const cutSoFar = ({ bargainUser }: BargainInfo) => numberOf(bargainUser?.havBargainAmount)

/** What the friends still have to cut. */
export const leftToCut = (info: BargainInfo) =>
  difference(difference(info.goodsSku?.salesPrice, info.bargainPrice), cutSoFar(info))

export const priceNow = (info: BargainInfo) => difference(info.goodsSku?.salesPrice, cutSoFar(info))

/** How much of what can be cut has been, in percent with two decimals. */
export function cutPercent(info: BargainInfo) {
  const range = difference(info.goodsSku?.salesPrice, info.bargainPrice)
  return (range > 0 ? Math.min(100, (cutSoFar(info) / range) * 100) : 100).toFixed(2)
}

export type BargainAction =
  | { kind: 'start' | 'share' | 'done' | 'none'; text: string }
  /** Buys at the price reached so far, or goes on cutting. */
  | { kind: 'pay'; text: string; goOn: string }

const CLOSED: BargainAction = { kind: 'none', text: '该砍价已关闭' }
const EXPIRED: BargainAction = { kind: 'none', text: '活动已过期' }

/** The buttons of an item on which the viewer has no bargain. */
function startActions({ enable, status, needPeopleNum, bargainPrice }: BargainInfo): BargainAction[] {
  const text = `预计邀请${numberOf(needPeopleNum)}人帮砍，可${withCents(bargainPrice)}元购得`
  return [
    ...(isOn(enable) && isStatus(status, '1') ? [{ kind: 'start', text } as const] : []),
    ...(isOff(enable) ? [CLOSED] : []),
    ...(isStatus(status, '0') ? [{ kind: 'none', text: '活动未开始' } as const] : []),
    ...(isStatus(status, '2') ? [EXPIRED] : []),
  ]
}

/** How a bargain in progress goes on. */
function progressAction(info: BargainInfo, user: BargainUser): BargainAction | undefined {
  const isRunning = isStatus(info.status, '1')
  const lowest = withCents(info.bargainPrice)
  const pay = (goOn: string): BargainAction => ({
    kind: 'pay',
    text: `支付${exactYuan(priceNow(info), '￥')}元`,
    goOn,
  })
  switch (String(info.floorBuy)) {
    case '0':
      return pay('继续砍价')
    case '1': {
      const text = `预计邀请${numberOf(user.needPeopleNum)}人帮砍，可${lowest}元购得`
      return isRunning ? { kind: 'share', text } : undefined
    }
    case '3': {
      if (numberOf(user.cutNum) >= numberOf(info.cutPeopleNum)) return pay(`砍至${lowest}元拿走`)
      const text = `${numberOf(info.cutPeopleNum)}人帮砍即可购买，最低${lowest}元购得`
      return isRunning ? { kind: 'share', text } : undefined
    }
    default:
      return undefined
  }
}

export const actionsOf = (info: BargainInfo) =>
  isPriced(info) ? allActions(info) : allActions(info).filter(({ kind }) => kind === 'none')

function allActions(info: BargainInfo): BargainAction[] {
  const user = info.bargainUser
  if (!user) return startActions(info)
  const next = isOn(info.enable) && isInProgress(user) ? progressAction(info, user) : undefined
  const bought = isOff(user.isBuy) ? ` 支付${withCents(priceNow(info))}元` : ' 已购买'
  return [
    ...(next ? [next] : []),
    ...(isOff(info.enable) ? [CLOSED] : []),
    ...(isCompleted(user) ? [{ kind: 'done', text: `已完成砍价${bought}` } as const] : []),
    ...(isStatus(user.status, '2') ? [EXPIRED] : []),
  ]
}

/** Hands a bargain over to the checkout, unless it has been ordered. The server prices it. */
export function buyBargain(info: BargainInfo, bargainHallId: Id, withGoods = false) {
  const user = info.bargainUser
  if (!user || !isOff(user.isBuy)) return void showToast('该商品您已下单，请去订单里查看')
  const { goodsSpu, goodsSku } = info
  writeHandOver({
    source: Source.Cart,
    bargainId: info.id,
    relationId: user.id,
    bargainHallId,
    ...(withGoods &&
      goodsSpu &&
      goodsSku && {
        shoppingCarItemIds: { spuId: goodsSpu.id, skuId: goodsSku.id, quantity: 1, specInfo: '' },
      }),
  })
  openCheckout()
}
