import type { CardOrderRequest, CardOrderSubmit, CardPreOrder } from '@/api/card-faces'
import { refuse } from '../protocol'
import type { Addresses } from './addresses'
import { idsAfter, storeTime, sum, timeText, yuan } from './basics'
import type { Catalogue } from './catalogue'
import { deliveryWayOf, logisticsOf } from './deliveries'
import type { GiftCards } from './gift-cards'
import { isGiftCard } from './goods'
import type { Member } from './members'
import type { Order, OrderItem } from './order-records'
import type { Orders } from './orders'
import { createQuotes } from './quotes'

interface Books {
  addresses: Addresses
  catalogue: Catalogue
  giftCards: GiftCards
  orders: Orders
}

/** How the buyer wants the gift to look. */
interface Wrapping {
  faceUrl: string
  wishWord?: string
  cardSendType: string
}

interface GiftLine {
  id: string
  name: string
  picUrl: string
  faceValue: number
  status: string
  receiver?: Member
  updateTime: string
}

/** A gift behind a shared link. One friend takes all of it, or the members of a group take a line each. */
export interface Gift extends Wrapping {
  id: string
  giver: Member
  lines: GiftLine[]
  createTime: string
}

export const LineStatus = { Pending: '0', Received: '1', TimedOut: '4' } as const

/** A paid gift is ready after so many seconds. */
const WRAPPING_TAKES = 4
/** The fee for printing a card, and what the courier takes. The shop's own riders bring them for nothing. */
const PRINTING = 5
const FREIGHT: Record<string, number> = { 0: 8 }
/** Prepaid cards of more than this need a buyer whose name is known. */
const NAMELESS_UP_TO = 10_000

const DEFAULT_FACE = '/pictures/gift/diy/themes/7101.png'

/** The face that a card on sale shows in its picture. */
function faceOnSale({ picUrl }: OrderItem) {
  const [, face] = /gift\/goods\/(\w+)-/.exec(picUrl) ?? []
  return face ? `/pictures/gift/faces/${face}.png` : DEFAULT_FACE
}

/** Orders of cards with a face of the buyer's own, and the gifts that they become. */
export function createGiftOrders({ addresses, catalogue, giftCards, orders }: Books) {
  const quotes = createQuotes<CardOrderRequest>()
  const wrappings = new Map<string, Wrapping>()
  const gifts: (Gift & { orderId?: string })[] = []
  const nextId = idsAfter(1791000000000000000n)

  function linesOf({ singleSpuList = [], diyCardPrice }: CardOrderRequest) {
    if (!singleSpuList.length) refuse('请选择礼品')
    return singleSpuList.map(({ skuId, quantity }) => {
      catalogue.checkStock(skuId, quantity)
      const { goods, sku } = catalogue.sku(skuId)
      const isPhysical = goods.productType === '1'
      const price = isPhysical ? Number(diyCardPrice) : sku.salesPrice
      if (isPhysical && !(Number.isInteger(price) && price >= 10 && price <= 5000)) refuse('卡面值有误')
      return { goods, sku, quantity, price, isPhysical }
    })
  }

  function amountsOf(request: CardOrderRequest) {
    const lines = linesOf(request)
    const cards = sum(lines, ({ isPhysical, quantity }) => (isPhysical ? quantity : 0))
    const mode = cards ? String(request.distributionMode) : ''
    if (cards && !lines[0].goods.distributionMode.includes(mode)) refuse('不支持该配送方式')
    const freight = FREIGHT[mode] ?? 0
    const workCost = cards * PRINTING
    const value = sum(lines, ({ price, quantity }) => price * quantity)
    return { lines, mode, freight, workCost, value, total: yuan(value + freight + workCost) }
  }

  function price(member: Member, request: CardOrderRequest): CardPreOrder {
    if (!request.diyCardUrl) refuse('请先选择卡面')
    const { lines, freight, workCost, value, total } = amountsOf(request)
    return {
      orderKey: quotes.add(member, request),
      totalPrice: total.toFixed(2),
      workCostPrice: workCost.toFixed(2),
      needUserCertified: value > NAMELESS_UP_TO && !member.userCertified ? '1' : '0',
      userCertifiedPrompt: '购买礼品卡超过 10000 元，请先完成实名认证。',
      availableSpuVos: lines.map(({ goods, sku, quantity, price: each }) => ({
        spuId: goods.id,
        spuName: goods.name,
        logo: goods.productType === '1' ? request.diyCardUrl : sku.picUrl,
        originalPrice: each.toFixed(2),
        quantity,
        distributionMode: goods.distributionMode.split('').join(),
        productType: goods.productType,
        shopId: goods.shopId,
        freight: freight.toFixed(2),
      })),
    }
  }

  /** Places what was priced under the submit's key, once. */
  function submit(member: Member, request: CardOrderSubmit) {
    const quote = quotes.get(member, request.orderKey)
    const contentOf = ({ singleSpuList, diyCardUrl }: CardOrderRequest) =>
      JSON.stringify([singleSpuList, diyCardUrl])
    if (contentOf(request) !== contentOf(quote.request)) refuse('订单已变化，请重新确认')
    const { lines, mode, freight, workCost, total, value } = amountsOf(quote.request)
    if (Number(request.diyCardPrice) !== total) refuse('订单金额已变化，请重新确认')
    if (mode && mode !== String(request.distributionMode)) refuse('配送方式已变化，请重新确认')
    if (!mode && !request.wishWord) refuse('请写下你的祝福')
    if (value > NAMELESS_UP_TO && !member.userCertified) refuse('请先完成实名认证')

    const listOrderInfo = orders.place(member, {
      lines: lines.map(({ sku, goods, quantity, price: salesPrice }) => ({
        skuId: sku.id,
        quantity,
        salesPrice,
        picUrl: mode ? String(request.diyCardUrl) : sku.picUrl,
        isDiy: Number(goods.productType),
      })),
      fields: {
        orderType: '7',
        productType: mode ? '1' : '2',
        deliveryWay: deliveryWayOf(mode),
        freightPrice: freight,
        additionalFee: workCost,
        orderLogistics: logisticsOf(addresses, member, request, lines[0].goods.shopId, mode),
        oneselfTime: request.takeTime,
      },
    })
    quote.isUsed = true
    const { diyCardUrl, wishWord, cardSendType } = request
    const wrapping = { faceUrl: String(diyCardUrl), wishWord, cardSendType: String(cardSendType ?? 0) }
    for (const { id } of listOrderInfo) wrappings.set(id, wrapping)
    return { listOrderInfo, paymentPrice: total.toFixed(2) }
  }

  const wrappingOf = (order: Order): Wrapping =>
    wrappings.get(order.id) ?? {
      faceUrl: faceOnSale(order.listOrderItem[0]),
      wishWord: '一点心意，愿你天天开心',
      cardSendType: '0',
    }

  function launch(
    giver: Member,
    wrapping: Wrapping,
    lines: Pick<GiftLine, 'name' | 'picUrl' | 'faceValue'>[],
    createTime = timeText(),
  ) {
    const gift: (typeof gifts)[number] = {
      ...wrapping,
      id: nextId(),
      giver,
      createTime,
      lines: lines.map((line, index) => ({
        ...line,
        id: String(index + 1),
        status: LineStatus.Pending,
        updateTime: createTime,
      })),
    }
    gifts.push(gift)
    return gift
  }

  /** The gift of an order: it exists from a few seconds after the payment. */
  function giftOf(member: Member, order: Order) {
    const ready = storeTime(order.paymentTime).add(WRAPPING_TAKES, 'second')
    if (order.isPay !== '1' || ready.isAfter(storeTime())) return undefined
    const found = gifts.find(({ orderId }) => orderId === order.id)
    if (found) return found
    const lines = order.listOrderItem.flatMap(({ spuName, picUrl, salesPrice, quantity }) =>
      Array.from({ length: quantity }, () => ({ name: spuName, picUrl, faceValue: salesPrice })),
    )
    return Object.assign(launch(member, wrappingOf(order), lines, order.paymentTime), { orderId: order.id })
  }

  function issue({ faceUrl }: Gift, { name, faceValue }: GiftLine, receiver: Member) {
    giftCards.issue(receiver, faceValue, { cdtName: name, imgUrl: faceUrl })
  }

  /** An order with goods for delivery can't be given away, so its electronic cards are the buyer's at once. */
  orders.onPaid((order, buyer) => {
    if (order.productType === '2') return
    for (const item of order.listOrderItem) {
      const { goods } = catalogue.sku(item.skuId)
      if (!isGiftCard(goods) || goods.productType !== '2') continue
      const card = { cdtName: item.spuName, imgUrl: faceOnSale(item) }
      for (let count = 0; count < item.quantity; count++) giftCards.issue(buyer, item.salesPrice, card)
    }
  })

  /** What nobody has taken after a day goes back to the giver. */
  function returnLate(gift: Gift) {
    if (storeTime(gift.createTime).add(24, 'hour').isAfter(storeTime())) return
    for (const line of gift.lines.filter(({ status }) => status === LineStatus.Pending)) {
      line.status = LineStatus.TimedOut
      issue(gift, line, gift.giver)
    }
  }

  return {
    price,
    submit,
    launch,

    isCardOrder: (request: object): request is CardOrderSubmit => 'diyCardUrl' in request,

    infoOf(member: Member, orderNo: string) {
      const order = orders.of(member).find((each) => each.orderNo === orderNo) ?? refuse('订单不存在')
      const { faceUrl, wishWord, cardSendType } = wrappingOf(order)
      const gift = giftOf(member, order)
      return {
        transferId: gift?.id,
        cardInfos: order.listOrderItem.map(({ spuName, quantity, salesPrice, picUrl }) => ({
          name: spuName,
          quantity,
          salePrice: salesPrice,
          imgUrl: picUrl,
        })),
        cardDiyUrl: faceUrl,
        wishWord,
        cardSendType,
        isPay: gift ? '1' : '0',
      }
    },

    find(id: unknown): Gift | undefined {
      const gift = gifts.find((each) => each.id === String(id))
      if (gift) returnLate(gift)
      return gift
    },

    /** The giver takes one line or, of a gift for one friend, all; so does the friend. In a group it is luck. */
    take(gift: Gift, receiver: Member) {
      const open = gift.lines.filter(({ status }) => status === LineStatus.Pending)
      if (!open.length) refuse('礼物已被领完或已退回')
      const isGroup = gift.cardSendType === '1'
      if (isGroup && gift.lines.some((line) => line.receiver === receiver)) refuse('您已经领取过了')
      for (const line of isGroup ? [open[Math.floor(Math.random() * open.length)]] : open) {
        Object.assign(line, { status: LineStatus.Received, receiver, updateTime: timeText() })
        issue(gift, line, receiver)
      }
    },
  }
}
