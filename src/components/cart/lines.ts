import type { Cart, CartFilter, CartLine, CartShop } from '@/api/records/cart'
import type { GoodsSpu } from '@/api/records/goods'
import { stockOf } from '@/components/goods/sale'
import type { Choice } from '@/components/kit/controls/choice'
import { dateFormat } from '@/utils/date'
import { accMul, hasAmount, priceCut, sumOf } from '@/utils/money'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'

export const linesOf = (shops?: CartShop[] | null) =>
  listOf(shops).flatMap((shop) => listOf(shop.shoppingCartData))

export const pictureOf = ({ goodsSku, goodsSpu }: CartLine) => goodsSku?.picUrl || goodsSpu?.picUrls?.[0]

export const nameOf = ({ goodsSpu, spuName }: CartLine) => goodsSpu?.name ?? spuName

/** Whether a checkout would take the line as it is. */
export function isBuyable({ quantity, goodsSku, goodsSpu, salesPrice, surplusNum }: CartLine) {
  const prices = [salesPrice, goodsSku?.salesPrice, goodsSku?.estimatedPriceVo?.estimatedPrice]
  if (!goodsSku || !prices.some(hasAmount)) return false
  // A relay has a stock of its own, and may sell what the shop doesn't.
  const isRelayed = hasAmount(surplusNum)
  if (!isRelayed && (isOff(goodsSku.enable) || isOff(goodsSpu?.shelf) || isOn(goodsSpu?.presaleType)))
    return false
  return numberOf(quantity) > 0 && numberOf(quantity) <= stockOf({ stock: surplusNum ?? goodsSku.stock })
}

/** What the lines cost before the server has estimated them together. */
export const settlePriceOf = (lines: CartLine[]) =>
  sumOf(
    ...lines.map(({ quantity, goodsSku }) =>
      accMul(quantity, goodsSku?.estimatedPriceVo?.estimatedPrice ?? goodsSku?.salesPrice),
    ),
  )

/** By how much the price has fallen since the line was added. */
export const priceDrop = ({ addPrice, goodsSku }: CartLine) =>
  Math.max(0, priceCut(addPrice, goodsSku?.salesPrice))

/** Whether the user has bought it before, at another price than the current one. */
export const isFluctuating = ({ buyNum, addPrice, minBuyPrice, goodsSku }: CartLine) =>
  numberOf(buyNum) > 0 && [addPrice, minBuyPrice].some((price) => priceCut(price, goodsSku?.salesPrice) !== 0)

/** "05月20日  10:00 开始发售"; undefined for goods that are no presale. */
export function presaleText({ presaleType, goodsSpuInfoVo }: Partial<GoodsSpu>) {
  const isAnnounced = isOn(presaleType)
  if (!isAnnounced && Number(presaleType) !== 2) return undefined
  const time = isAnnounced ? goodsSpuInfoVo?.presaleStartTime : goodsSpuInfoVo?.presaleEndTime
  const said = dateFormat(time, 'MM月dd日  HH:mm')
  return said && `${said} ${isAnnounced ? '开始发售' : '活动结束'}`
}

export interface CartTab extends Choice<string> {
  filter: CartFilter
}

function tab(label: string, filter: CartFilter, kind = label): CartTab {
  const name = `切换标签-${kind}`
  return { label, filter, value: JSON.stringify(filter), track: { id: 'handleTopTab', name, content: name } }
}

export const ALL_LINES = tab('全部', {})

/** The tabs that the server offers. The current tab is kept even if the server no longer offers it. */
export function tabsOf(offered: Cart['shoppingCartSelectVO'], shown: CartTab) {
  const tabs = [
    ALL_LINES,
    ...listOf(offered?.apiCouponNameIdVOList).map(({ showMsg = '', couponId }) =>
      tab(showMsg, { showFullCouponId: couponId }, '优惠券'),
    ),
    ...(offered?.showReducePrice ? [tab('降价', { showReducePrice: '1' })] : []),
    ...(offered?.showOftenBuy ? [tab('常购', { showOftenBuy: '1' })] : []),
  ]
  return tabs.some(({ value }) => value === shown.value) ? tabs : [...tabs, shown]
}

const CARD_KINDS = [
  { productType: 1, title: '实体卡', trackId: 'navigateToPhysicalCardDetail' },
  { productType: 2, title: '电子卡', trackId: 'navigateToElectronicCardDetail' },
]

/** The gift-card list is grouped by the kind of card, not by shop. */
export const cardGroupsOf = (lines: CartLine[]) =>
  CARD_KINDS.map(({ productType, title, trackId }) => ({
    title,
    track: { id: trackId, name: `查看${title}商品详情`, content: `点击查看${title}商品详情` },
    lines: lines.filter(({ goodsSpu }) => Number(goodsSpu?.productType) === productType),
  })).filter((group) => group.lines.length)
