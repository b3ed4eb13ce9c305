import { categoryOf } from '../../goods'
import { shops } from '../../shops'
import type { State } from '../../state'

export const NEEDS_REAL_NAME = '5207'

/** The SKU that comes free with another. */
export const GIFTS: Record<string, string | undefined> = { 520701: '503201' }

/** What a shopping guide has put together for a customer, by the order's id. */
export const GUIDED: Record<string, string | undefined> = { 7201: '500801' }

export function seedCheckout({ catalogue, addresses, content }: State) {
  addresses.pickupCounts[shops.sport.id] = 1

  catalogue.add({
    id: '5205',
    shop: 'kids',
    name: '小学春季校服 请备注班级',
    art: 't-shirt',
    price: 128,
    specs: '身高:120/130/140',
    fields: categoryOf('kids'),
  })
  catalogue.add({
    id: '5206',
    shop: 'food',
    name: '草莓鲜奶蛋糕 6 寸 仅限自提',
    art: 'shortcake',
    price: 158,
    fields: { ...categoryOf('food'), distributionMode: '1' },
  })
  catalogue.add({
    id: NEEDS_REAL_NAME,
    shop: 'food',
    name: '单一麦芽威士忌 实名购买',
    art: 'tumbler-glass',
    price: 428,
    fields: categoryOf('food'),
  })

  content.addAdverts('PAY_PAGE', {
    imgUrl: '/pictures/pay-result/advert.png',
    linkUrl: '/pages/micro-page/index?id=2009',
  })
}

const popUp = (rulePopTemplate: number) =>
  JSON.stringify({
    isPopup: 'Y',
    rulePopTemplate,
    rulePic: '/pictures/pay-result/rules.png',
    ruleLinkUrl: '/pages/micro-page/index?id=2008',
  })

const COUPON = {
  name: '会员满300减30',
  couponType: 1,
  couponId: '704',
  reduceAmount: 30,
  premiseAmount: '300.00',
}
const DISCOUNT = {
  name: '门店折扣券',
  couponType: 2,
  type: 5,
  couponTypeCode: '7210',
  reduceAmount: 0.85,
  premiseAmount: '0.00',
}
export const POINTS = {
  name: '支付奖励积分',
  couponType: 3,
  couponTypeCode: '20 积分已到账',
  reduceAmount: 20,
}

/** Every paid purchase earns two cards and points. The first two also open a pop-up, one of each template. */
export const rewardsFor = (purchaseNumber: number) => [
  COUPON,
  DISCOUNT,
  POINTS,
  ...(purchaseNumber <= 2 ? [COUPON, DISCOUNT, POINTS] : []).map((reward) => ({
    ...reward,
    extraInfo: popUp(purchaseNumber),
  })),
]
