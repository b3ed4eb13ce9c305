import { StoreCouponStatus as Status, UseType, type OfflineCoupon } from '@/api/records/store-coupon'
import { plainAmount, storeCouponFace } from '@/components/coupons/face'
import { dateText, readDate, storeTime } from '@/utils/date'
import { exactYuan, sumOf } from '@/utils/money'

/* What the cards and pages say about a store coupon. */

const TYPE_TEXTS: Record<string, string | undefined> = {
  '01': '红包券',
  '02': '面值券',
  '03': '礼品券',
  '04': '折扣券',
  '05': '满减券',
  '09': '停车券',
  '10': '运费券',
  '12': '定向积分',
  '13': '充电券',
  '14': '健身券',
}

const STATE_TEXTS: Record<string, string | undefined> = {
  [Status.Used]: '已使用',
  [Status.Expired]: '已过期',
  [Status.Voided]: '已作废',
  [Status.NotYetValid]: '未生效',
  [Status.NotActivated]: '未激活',
}

export const typeText = ({ useType = '' }: OfflineCoupon) => TYPE_TEXTS[useType]
export const stateText = ({ status = '' }: OfflineCoupon) => STATE_TEXTS[status]

export const isUsable = ({ status }: OfflineCoupon) => status === Status.Usable
export const isBeingGiven = ({ status }: OfflineCoupon) => status === Status.BeingGiven
export const opensCarPark = (coupon: OfflineCoupon) => isUsable(coupon) && coupon.useType === UseType.Parking

export function toneOf(coupon: OfflineCoupon) {
  if (!isUsable(coupon)) return 'grey'
  return coupon.useType === UseType.Parking ? 'gold' : 'brand'
}

const NEW_FOR_HOURS = 72

export const isNew = (coupon: OfflineCoupon, now = Date.now()) =>
  isUsable(coupon) && storeTime(now).diff(readDate(coupon.srcDate) ?? 0, 'hour', true) <= NEW_FOR_HOURS

export function expiringText({ expiringAmount, useType }: OfflineCoupon) {
  const amount = plainAmount(expiringAmount)
  if (!amount) return ''
  return useType === UseType.Points ? `${amount}积分即将过期` : `${exactYuan(amount, '￥')}即将过期`
}

/** The dates on one line, the times of day on another. */
export function validityLines({ effDate, expDate }: OfflineCoupon) {
  const [from, to] = [effDate, expDate].map((date) => dateText(date).split(' '))
  return [0, 1]
    .filter((part) => from[part] || to[part])
    .map((part) => `${from[part] ?? ''}~${to[part] ?? ''}`)
}

export const ruleLines = (coupon: OfflineCoupon) => [
  coupon.simpleUsageRule || '暂无规则',
  coupon.simple_usage_desc,
]

export const thresholdText = ({ condAmount }: OfflineCoupon) =>
  plainAmount(condAmount) > 0 ? `单笔满${plainAmount(condAmount)}元可用` : '无门槛'

export const usageNotes = ({ detailUsageDesc, detailUsageRule }: OfflineCoupon) =>
  [
    { title: '使用须知: ', text: detailUsageDesc },
    { title: '使用明细: ', text: detailUsageRule },
  ].filter(({ text }) => text)

/** What coupons are worth in yuan. Discounts, points and hours add nothing. */
export function moneyTotal(coupons: OfflineCoupon[]) {
  const faces = coupons.map((coupon) => storeCouponFace({ ...coupon, showValue: 'Y' }))
  return sumOf(...faces.map((face) => (face?.unit === '元' ? face.figure : 0)))
}
