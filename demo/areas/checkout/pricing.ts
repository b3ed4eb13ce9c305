import type { OrderRequest } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { refuse } from '../../protocol'
import type { State } from '../../state'
import { spread, sum, yuan } from '../../state/basics'
import { appliesTo, reductionOf } from '../../state/coupons'
import { isForPoints, isGiftCard, isSentFree, SpuType } from '../../state/goods'
import type { Member } from '../../state/members'
import type { Purchase } from '../../state/order-records'
import { linesOf, RELAY, type Line } from './lines'

const MODES = ['0', '2', '1']
/** The freight of each shop, by delivery mode. */
const FREIGHT: Record<string, number> = { 0: 8, 2: 6 }
const FREE_EXPRESS_FROM = 99
const POINTS_A_YUAN = 100
/** Points pay at most this share of the goods. */
const POINTS_SHARE = 0.02

const amountOf = ({ price, quantity }: Line) => yuan(price * quantity)
const takesReductions = ({ goods, isOffer }: Line) => !isOffer && !isForPoints(goods) && !isGiftCard(goods)

/** Goods that the mode can't deliver stay out. Without a wish, the mode that delivers the most is chosen. */
function deliver(wanted: Line[], request: OrderRequest) {
  const allows = (mode: string) => wanted.filter(({ goods }) => goods.distributionMode.includes(mode))
  const modes = request.orderType === RELAY ? ['1'] : MODES.filter((mode) => allows(mode).length)
  const mode =
    modes.find((each) => each === String(request.distributionMode)) ??
    modes.toSorted((a, b) => allows(b).length - allows(a).length).at(0)
  const lines = wanted.filter(
    ({ goods }) => !goods.distributionMode || goods.distributionMode.includes(mode ?? ''),
  )
  return { modes, mode, lines, leftOut: wanted.filter((line) => !lines.includes(line)) }
}

/** One coupon of each shop and one of the whole mall can be used together. */
function applyCoupons({ coupons }: State, member: Member, lines: Line[], selectedIds: Id[]) {
  const offered = coupons
    .usable(member)
    .filter((coupon) => coupons.copyOf(member, coupon.couponId) === coupon)
    .map((coupon) => {
      const weights = lines.map((line) =>
        takesReductions(line) && appliesTo(coupon, line.goods) ? amountOf(line) : 0,
      )
      return { coupon, weights, reduction: reductionOf(coupon, sum(weights, Number)) }
    })
    .filter(({ weights }) => weights.some(Boolean))
  const usable = offered.filter(({ reduction }) => reduction > 0)
  const used = usable.filter(({ coupon }) => selectedIds.map(String).includes(coupon.couponId))
  const isFree = ({ coupon }: (typeof usable)[number]) =>
    used.every((other) => other.coupon === coupon || other.coupon.shopId !== coupon.shopId)
  if (!used.every(isFree)) refuse('所选优惠券不能叠加使用')

  const shares = lines.map((line, index) =>
    Math.min(
      amountOf(line),
      sum(used, ({ reduction, weights }) => spread(reduction, weights)[index]),
    ),
  )
  return {
    shares,
    held: offered.map(({ coupon }) => coupon),
    selectable: usable.filter(isFree).map(({ coupon }) => coupon.couponId),
    usedIds: used.map(({ coupon }) => coupon.id),
  }
}

/** Prices a request: the purchase that a submit would place, and what the buyer could still choose. */
export function priceOrder(state: State, member: Member, request: OrderRequest) {
  const { giftCards, orders, points, wallet } = state
  const { lines, ...delivery } = deliver(linesOf(state, member, request), request)
  const coupons = applyCoupons(state, member, lines, request.couponIds ?? [])

  const payable = lines.map((line, index) =>
    takesReductions(line) ? amountOf(line) - coupons.shares[index] : 0,
  )
  const pointsWorth = Math.floor(
    Math.min(sum(payable, Number) * POINTS_SHARE, points.balance(member) / POINTS_A_YUAN),
  )
  const pointShares = spread(request.isOpenPoint ? pointsWorth : 0, payable)

  const freights = new Map<string, number>()
  for (const { goods } of lines) {
    const ofShop = lines.filter((line) => line.goods.shopId === goods.shopId)
    const isFree =
      delivery.mode === '0' &&
      (sum(ofShop, amountOf) >= FREE_EXPRESS_FROM || ofShop.every((line) => isSentFree(line.goods)))
    freights.set(goods.shopId, isFree ? 0 : (FREIGHT[delivery.mode ?? ''] ?? 0))
  }
  const isPointsOrder = Number(lines[0].goods.spuType) === SpuType.Points
  const pointsLeft =
    points.balance(member) - sum(lines, ({ sku, quantity }) => (sku.goodsPoints ?? 0) * quantity)
  const freightWorth = isPointsOrder ? sum([...freights.values()], Number) * POINTS_A_YUAN : 0
  const freightPoints = freightWorth > pointsLeft ? 0 : freightWorth
  const freightInPoints = freightPoints > 0 && request.freightPointsSwitch === 1

  const purchase: Purchase = {
    lines: lines.map((line, index) => {
      const salesPrice = Math.max(line.sku.marketPrice, line.price)
      const forPoints = isForPoints(line.goods)
      return {
        skuId: line.sku.id,
        quantity: line.quantity,
        salesPrice: forPoints ? 0 : salesPrice,
        paymentPromotionsPrice: forPoints ? 0 : yuan(salesPrice * line.quantity - amountOf(line)),
        paymentCouponPrice: coupons.shares[index],
        paymentPointsPrice: pointShares[index],
        ...(!forPoints && { paymentPoints: Math.round(pointShares[index] * POINTS_A_YUAN) }),
      }
    }),
    cartLineIds: lines.flatMap(({ cartLineId }) => cartLineId ?? []),
    couponUserIds: coupons.usedIds,
    byShop: Object.fromEntries(
      [...freights].map(([shopId, freightPrice]) => [
        shopId,
        freightInPoints ? { freightPoints } : { freightPrice },
      ]),
    ),
  }

  const drafts = orders.preview(member, purchase)
  points.check(
    member,
    sum(drafts, (order) => order.paymentPoints),
  )
  const due = sum(drafts, (order) => order.paymentPrice)
  // Gift cards can't be bought with stored balances, and wallet change leaves one yuan for the cashier.
  const takesBalances = due > 0 && !lines.some(({ goods }) => isGiftCard(goods))
  const hasWallet = takesBalances && wallet.of(member).purseStatus === '2'
  const mostWallet = hasWallet ? yuan(Math.max(0, Math.min(wallet.balance(member), due - 1))) : 0
  const askedWallet = Number(request.paymentPursePrice ?? 0)
  purchase.paymentPursePrice = askedWallet < 0 ? mostWallet : Math.min(askedWallet, mostWallet)
  const mostGift = takesBalances
    ? Math.min(giftCards.balance(member), yuan(due - purchase.paymentPursePrice))
    : 0
  purchase.giftPrice = Number(request.giftPrice ?? 0)
  if (purchase.giftPrice > mostGift) refuse('礼品卡抵扣金额超出可用额度')

  const total = yuan(due - purchase.paymentPursePrice - purchase.giftPrice)
  const options = {
    pointsWorth,
    usablePoints: pointsWorth * POINTS_A_YUAN,
    freightPoints,
    takesBalances,
    mostWallet,
    mostGift,
  }
  return { ...delivery, ...options, lines, coupons, freights, purchase, drafts, total }
}

export type Pricing = ReturnType<typeof priceOrder>
