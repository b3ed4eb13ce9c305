import { EventType, UseType, type CouponEvent } from '@/api/records/store-coupon'
import { clockText } from '@/utils/clock'
import { dateFormat, readDate, storeTime } from '@/utils/date'
import { difference, exactYuan, hasAmount } from '@/utils/money'
import { imgUrl } from '@/utils/pictures'
import { UNKNOWN } from '@/utils/values'
import { hasValue, offerFace, plainAmount } from './face'

/* What the card and the detail page of a coupon activity say. */

export const OPEN = 'Y'
export const TAKEN = 'A'

interface TypeLook {
  badge: string
  /** Under the badge's words. */
  badgePicture?: string
  button: string
  tone: 'brand' | 'good' | 'gold'
}

const POINTS_BADGE = '-1/material/5df11d2d-8182-43fd-aaf7-40c4a6928243.png'

const TYPES: Record<number, TypeLook | undefined> = {
  [EventType.Cash]: {
    badge: '低价购',
    badgePicture: '-1/material/c4b4bca9-927d-4e3b-9882-842993922315.png',
    button: '立即购买',
    tone: 'brand',
  },
  [EventType.Grab]: {
    badge: '限时抢',
    badgePicture: '-1/material/611f53ca-cbc4-4f7b-b638-006b84268306.png',
    button: '立即抢券',
    tone: 'good',
  },
  [EventType.Free]: {
    badge: '免费领',
    badgePicture: '-1/material/5f157493-45c7-4616-82fb-c021379b4305.png',
    button: '立即领取',
    tone: 'brand',
  },
  [EventType.Points]: { badge: '积分兑', badgePicture: POINTS_BADGE, button: '立即兑换', tone: 'gold' },
  [EventType.PointsAndCash]: {
    badge: '积分抵值',
    badgePicture: POINTS_BADGE,
    button: '立即兑换',
    tone: 'gold',
  },
}

export const typeOf = ({ eventTypeCode }: Pick<CouponEvent, 'eventTypeCode'>) => Number(eventTypeCode)

export const lookOf = (event: CouponEvent): TypeLook =>
  TYPES[typeOf(event)] ?? { badge: '', button: '立即领取', tone: 'brand' }

/** What a coupon costs, unless it is free. */
const PRICES: Record<number, ('cash' | 'points')[] | undefined> = {
  [EventType.Cash]: ['cash'],
  [EventType.Points]: ['points'],
  [EventType.PointsAndCash]: ['cash', 'points'],
}

/** Whether it is known what a coupon costs. Free ones are; a kind that this app doesn't know must ask for nothing. */
export const isPriced = (event: CouponEvent) =>
  TYPES[typeOf(event)]
    ? (PRICES[typeOf(event)] ?? []).every((price) => hasAmount(event[price]))
    : !Number(event.cash) && !Number(event.points)

/** It costs cash or points, so it is bought on its detail page. */
export const isPaid = (event: CouponEvent) => PRICES[typeOf(event)] !== undefined || !isPriced(event)

/** The member holds its coupons: just taken, or as many as the limit allows. */
export const isHeld = ({ status }: CouponEvent) => status === TAKEN || status === '01'

const CLOSED_LABELS: Record<string, string | undefined> = {
  N: '即将开抢',
  '03': '已达上限',
  '04': '明天再来',
  '05': '明天再来',
}

export const buttonLabel = (event: CouponEvent) => CLOSED_LABELS[event.status ?? OPEN] ?? lookOf(event).button

export function stampOf(event: CouponEvent) {
  if (isHeld(event)) return imgUrl('-1/material/71db1c49-ade6-4509-acd5-46ebd01a42a9.png')
  return event.status === 'O' ? imgUrl('-1/material/fe4015bf-7e6e-4981-8789-a2d92b7e0672.png') : undefined
}

/** What hours or a package are worth may be missing in yuan. A lower value than the price would look like a loss. */
export const showsWorth = (event: CouponEvent) =>
  hasValue(offerFace(event)) &&
  (event.useType === UseType.Discount || difference(event.faceValue, event.cash) >= 0)

export const picturesOf = ({ couponPicUrl }: Pick<CouponEvent, 'couponPicUrl'>) =>
  (couponPicUrl ?? '').split(',').filter(Boolean)

export function thresholdOf({ condAmount }: CouponEvent) {
  const amount = plainAmount(condAmount)
  if (amount < 0) return ''
  return amount ? `满${amount}可用` : '无门槛'
}

/** By the number of pictures: several, one, none. */
export type CardLayout = 'gallery' | 'picture' | 'plain'

export function priceLine(event: CouponEvent, layout: CardLayout) {
  if (!isPriced(event)) return UNKNOWN
  const [cash, points] = [plainAmount(event.cash), plainAmount(event.points)]
  const price = exactYuan(cash, '￥')
  const lines: Record<number, Record<CardLayout, string> | undefined> = {
    [EventType.Cash]: { gallery: `到手价${price}`, picture: `到手价:${price}`, plain: `到手价${cash}元` },
    [EventType.Points]: {
      gallery: `${points}积分兑换`,
      picture: `${points}积分兑换`,
      plain: `${points}积分`,
    },
    [EventType.PointsAndCash]: {
      gallery: `${points}积分+${price}`,
      picture: `${points}积分+${cash}元`,
      plain: `${price}+${points} 积分`,
    },
  }
  return lines[typeOf(event)]?.[layout] ?? ''
}

export const GRAB_OVER = '活动已过期'

/** When today's grab ends, or the text that says why there is none. */
export function grabEnd({ eventEffDatetime, eventExpDatetime, eventExpTime }: CouponEvent, now: number) {
  if (readDate(eventEffDatetime)?.isAfter(now)) return '活动未开始'
  if (readDate(eventExpDatetime)?.isBefore(now)) return GRAB_OVER
  return storeTime(`${dateFormat(now, 'yyyy-MM-dd')} ${eventExpTime || '23:59:59'}`).valueOf()
}

export function timeLeftText(milliseconds: number) {
  if (!(milliseconds > 0)) return GRAB_OVER
  return `剩余 ${clockText(milliseconds / 1000)}`
}
