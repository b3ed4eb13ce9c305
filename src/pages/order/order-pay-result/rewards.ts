import type { PayReward } from '@/api/records/checkout'
import { toPage } from '@/app/navigate'
import { accMul, exactYuan } from '@/utils/money'
import { listOf, numberOf, parseJson } from '@/utils/values'

export interface PopUpSettings {
  isPopup?: string
  /** 1 for the first template, anything else for the second. */
  rulePopTemplate?: number | string
  rulePic?: string
  ruleLinkUrl?: string
}

const MALL_COUPON = 1
const STORE_COUPON = 2
const POINTS = 3
const DISCOUNT = 5

/** Rewards without settings are cards. Those with settings show only if these ask for the pop-up. */
export function sortRewards(records?: PayReward[] | null) {
  const settingsOf = (reward?: PayReward) => parseJson<PopUpSettings>(reward?.extraInfo)
  const giftList = listOf(records).filter((reward) => settingsOf(reward)?.isPopup === 'Y')
  return {
    cards: listOf(records).filter(({ extraInfo }) => !extraInfo),
    giftList,
    settings: settingsOf(giftList[0]),
  }
}

export const isPoints = ({ couponType }: PayReward) => Number(couponType) === POINTS

export function valueOf(reward: PayReward) {
  const amount = numberOf(reward.reduceAmount)
  if (isPoints(reward)) return `${amount}分`
  const isRate = Number(reward.couponType) === STORE_COUPON && Number(reward.type) === DISCOUNT
  return isRate ? `${accMul(amount, 10)}折` : exactYuan(amount)
}

export const conditionOf = ({ premiseAmount }: PayReward) =>
  numberOf(premiseAmount) ? `订单满${premiseAmount}元可使用` : '无门槛'

const openGoodsFor = ({ couponId }: PayReward) =>
  toPage('/pages/goods/goods-list/index', { query: { couponId } })
const openStoreCoupon = ({ couponTypeCode: id }: PayReward) =>
  toPage('/pages/coupon/coupon-offline-detail-plus/index', { query: { id } })

export function openFromCard(reward: PayReward) {
  if (reward.couponId) openGoodsFor(reward)
  else if (reward.couponTypeCode) openStoreCoupon(reward)
}

export function openFromPopUp(reward: PayReward) {
  if (Number(reward.couponType) === MALL_COUPON) openGoodsFor(reward)
  else if (Number(reward.couponType) === STORE_COUPON) openStoreCoupon(reward)
  else toPage('/pages/signrecord/signrecord-info/index')
}
