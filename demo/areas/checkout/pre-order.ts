import type { OrderRequest, PreOrder } from '@/api/records/checkout'
import type { State } from '../../state'
import { sum, yuan } from '../../state/basics'
import { isForPoints } from '../../state/goods'
import type { Member } from '../../state/members'
import type { Order } from '../../state/order-records'
import { RELAY } from './lines'
import type { Pricing } from './pricing'
import { GIFTS, NEEDS_REAL_NAME } from './story'

const money = (amount = 0) => amount.toFixed(2)

/** One point for every ten yuan that the goods cost. */
export const pointsEarned = (order: Order) =>
  Math.floor(sum(order.listOrderItem, (item) => item.paymentPrice) / 10)

export const needsRealName = (member: Member, { lines }: Pricing) =>
  !member.userCertified && lines.some(({ goods }) => goods.id === NEEDS_REAL_NAME)

const isGift = ({ skuId, paymentPrice }: Order['listOrderItem'][number]) =>
  !paymentPrice && Object.values(GIFTS).includes(skuId)

function shopView({ catalogue, addresses }: State, order: Order, freight?: number) {
  const { name, imgUrl } = catalogue.shop(order.shopId)
  return {
    shopId: order.shopId,
    shopName: name,
    logo: imgUrl,
    freight: money(freight),
    totalPrice: money(order.paymentPrice),
    availableDeductionPoint: order.paymentPoints,
    isAutoRefund: '1',
    shopTakeAddressList: addresses.pickupPoints(order.shopId),
    spuList: order.listOrderItem.map((item) => ({
      ...item,
      logo: item.picUrl,
      giveaway: Number(isGift(item)),
      originalPrice: money(item.salesPrice),
      promotionsPrice: money(item.paymentPromotionsPrice),
      availableDeductionPoint: item.paymentPoints,
    })),
  }
}

/** A pricing as the app gets it. */
export function preOrderView(
  state: State,
  member: Member,
  request: OrderRequest,
  priced: Pricing,
): Omit<PreOrder, 'orderKey'> {
  const { addresses, giftCards, wallet, relays } = state
  const relay = request.orderType === RELAY ? relays.hall(request.groupPurchaseHallId) : undefined
  const { lines, drafts, coupons } = priced
  const total = (field: keyof Order) => sum(drafts, (order) => Number(order[field]))
  const [home] = addresses.of(member)

  return {
    totalPrice: money(priced.total),
    originalPrice: money(total('salesPrice')),
    subtotalPrice: money(total('salesPrice') + total('freightPrice')),
    promotionsPrice: money(total('paymentPromotionsPrice')),
    discountPrice: money(total('paymentCouponPrice')),
    reductionPrice: money(
      total('paymentPromotionsPrice') + total('paymentCouponPrice') + total('paymentPointsPrice'),
    ),
    promotionsInfoMap: Object.fromEntries(
      lines
        .filter(({ sku, price }) => price > 0 && price < sku.marketPrice)
        .map(({ goods, sku, price }) => [
          goods.id,
          { discount: yuan((price / sku.marketPrice) * 10).toFixed(1) },
        ]),
    ),
    spuCoupons: coupons.held,
    availableSelectCoupons: coupons.selectable,

    availableDeductionPoint: isForPoints(lines[0].goods) ? total('paymentPoints') : priced.usablePoints,
    availableExchangePrice: money(priced.pointsWorth),
    givePoints: sum(drafts, pointsEarned),
    giveGoodsSpu: lines
      .filter((line) => line.isGift)
      .map(({ goods }) => ({ id: goods.id, spuName: goods.name })),
    freightPoints: priced.freightPoints,
    freightPointsSwitch: priced.freightPoints ? String(request.freightPointsSwitch ?? 2) : '0',

    selectDistributionMode: priced.mode,
    availableDistributionModes: priced.modes,
    spuVosCache: lines.map(({ goods, quantity }) => ({ spuType: goods.spuType ?? 1, quantity })),
    shopList: drafts.map((order) => shopView(state, order, priced.freights.get(order.shopId))),
    unableListSpuList: priced.leftOut.map(({ goods, sku }) => ({ spuId: goods.id, logo: sku.picUrl })),
    userInfo:
      request.shoppingGuideOrderId && home
        ? {
            id: home.id,
            province: home.provinceName,
            city: home.cityName,
            county: home.countyName,
            addr: home.detailInfo,
            nickName: home.userName,
            phone: home.telNum,
            latitude: home.latitude,
            longitude: home.longitude,
          }
        : null,
    groupHallVo: relay ? { pickupTime: relay.pickupTime, deliveryPlace: relay.deliveryPlace } : null,

    payMode: priced.takesBalances ? [1, 2] : [],
    giftCardPrice: money(giftCards.balance(member)),
    giftDeductPrice: money(priced.mostGift),
    pursePrice: money(wallet.balance(member)),
    purseDeductPrice: money(priced.mostWallet),
    paymentPursePrice: money(priced.purchase.paymentPursePrice),
    purseStatus: wallet.of(member).purseStatus,

    needUserCertified: needsRealName(member, priced) ? '1' : '0',
    userCertifiedPrompt: '订单中含有酒类商品，请先完成实名认证。',
  }
}
