import { randomInt } from 'node:crypto'
import { RED_PACKET_TYPE } from '../../gift-faces'
import { dataPageOf } from '../../paging'
import { refuse } from '../../protocol'
import { unsigned, type Area } from '../../routes'
import { shops } from '../../shops'
import { idsAfter, perMember, sum, timeText } from '../../state/basics'
import { isGivable, isUsable, type CardMovement } from '../../state/gift-cards'
import type { Member } from '../../state/members'

const POINTS_PER_YUAN = 100
const CHANNELS: Record<string, string> = { 0: '线上', 1: '门店' }

/** The cards that members hold, their bills, and the till that charges their pay codes. */
const cards: Area = ({ catalogue, giftCards, members, notices }) => {
  /** The last pay code that each member was given. */
  const shown = perMember<{ orcode?: string; cardNo?: string }>(() => ({}))
  const nextReceipt = idsAfter(7100202600000)

  const cardOf = (member: Member, cardNo: string) =>
    giftCards.of(member).find((card) => card.cardNo === cardNo)

  function billOf(member: Member, movements: CardMovement[]) {
    const [{ billNo, occurDate, channel, shopName = '青禾线上商城', statusDesc }] = movements
    return {
      orderNo: billNo,
      transactionDate: occurDate,
      icon: catalogue.shops.find(({ name }) => name === shopName)?.imgUrl,
      shopName,
      orderDesc: channel + statusDesc,
      transactionAmount: sum(movements, ({ amount }) => amount),
      bills: movements.map((line) => ({ ...line, cardName: cardOf(member, line.cardNo)?.cdtName })),
    }
  }

  return {
    'POST /mallapi/giftCard/list': ({ member, body }) => {
      const held = giftCards
        .of(member())
        .filter((card) => !card.isFrozen && (!body.cabinetGroup || card.cabinetGroup === body.cabinetGroup))
      const valid = held.filter(isUsable)
      const invalid = held.filter((card) => !isUsable(card))
      const givable = valid.filter(isGivable)
      const counted = body.canTransfer === 'Y' ? givable : valid
      return {
        cardList: dataPageOf(body.status === 'N' ? invalid : counted, body).datalist,
        validAmt: sum(counted, (card) => card.balance),
        totCnt: counted.length,
        validCnt: valid.length,
        invalidCnt: invalid.length,
      }
    },

    'GET /mallapi/giftCard/redPack': ({ user }) => {
      const packet = user && giftCards.of(user).find((card) => card.cdtNo === RED_PACKET_TYPE)
      return (
        packet && {
          redPackNum: Math.round(packet.balance * POINTS_PER_YUAN),
          redPackPrice: packet.balance,
          redPackCardNo: packet.cardNo,
        }
      )
    },

    'GET /mallapi/giftCard/records': ({ member, query }) =>
      dataPageOf(
        giftCards.ledger(member()).filter(({ cardNo }) => cardNo === query.cardNo),
        query,
      ).datalist,

    'GET /mallapi/giftCard/bill': ({ member, query }) => {
      const payments = new Map<string, CardMovement[]>()
      for (const line of giftCards.ledger(member())) {
        if (!line.occurDate.startsWith(query.reqDate)) continue
        if ('channel' in query && line.channel !== CHANNELS[query.channel]) continue
        const key = line.billNo + line.statusDesc
        payments.set(key, [...(payments.get(key) ?? []), line])
      }
      const bills = [...payments.values()].map((movements) => billOf(member(), movements))
      bills.sort((a, b) => b.transactionDate.localeCompare(a.transactionDate))
      return dataPageOf(bills, query).datalist
    },

    'GET /mallapi/giftCard/rcode': ({ user, member, query: { cardNo } }) => {
      // The personal tab asks for a guest too.
      if (!user) return null
      const usable = giftCards.usable(member(), cardNo)
      if (cardNo && !usable.length) refuse('该卡已不可用')
      const orcode = usable.length ? `62${randomInt(1e7, 1e8)}${randomInt(1e7, 1e8)}` : undefined
      Object.assign(shown(member()), { orcode, cardNo })
      const oye = giftCards.balance(member(), cardNo)
      return cardNo ? { orcode, oye, cardName: usable[0].cdtName } : { orcode, oye, num: usable.length }
    },

    /** The till. Without `code` it charges the code of the member whose app is listening. */
    'GET /mallapi/demo/till': unsigned(({ query: { code, amount = '36.8' } }) => {
      const payer =
        members.all.find((member) => (code ? shown(member).orcode === code : notices.isListening(member))) ??
        refuse('付款码无效')
      const billNo = nextReceipt()
      const bill = { billNo, channel: '门店', shopName: shops.food.name } as const
      giftCards.spend(payer, Number(amount), bill, shown(payer).cardNo)
      const payment = {
        amount: Number(amount).toFixed(2),
        term: 'B1-006',
        orderId: billNo,
        orderDate: timeText(),
      }
      notices.send(payer, { notifyType: 'GIFTCARD', notifyContent: JSON.stringify(payment) })
      return payment
    }),
  }
}

export default cards
