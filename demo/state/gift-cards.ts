import { RED_PACKET_TYPE } from '../gift-faces'
import { refuse } from '../protocol'
import { idsAfter, perMember, storeTime, sum, timeText, yuan } from './basics'
import type { Member } from './members'

export interface GiftCard {
  cardNo: string
  /** Code and name of the card type. */
  cdtNo: string
  cdtName: string
  imgUrl: string
  sharePic?: string
  faceValue: number
  balance: number
  minDate: string
  maxDate: string
  scope: string
  /** The counter that issued it, if one did. */
  cabinetGroup?: string
  /** Set while the card can't be spent, for example on its way to another member. */
  isFrozen?: boolean
}

/** What a movement belongs to. */
export interface CardBill {
  billNo: string
  channel: '线上' | '门店'
  shopName?: string
  occurDate?: string
}

export interface CardMovement extends CardBill {
  cardNo: string
  occurDate: string
  statusDesc: string
  /** Negative for what was spent. */
  amount: number
  /** The card's balance afterwards. */
  cdlYe: number
}

const dateText = () => storeTime().format('YYYY.MM.DD')
/** Cards don't expire, but their records need a last day. */
const NO_EXPIRY = '2099.12.31'

export const isUsable = (card: GiftCard) => card.balance > 0 && !card.isFrozen && card.maxDate >= dateText()

/** Only a card that was never used may be given, and never the red packet. */
export const isGivable = (card: GiftCard) => card.balance === card.faceValue && card.cdtNo !== RED_PACKET_TYPE

/** Each member's gift cards, and the ledger of their movements, newest first. */
export function createGiftCards() {
  const of = perMember<GiftCard[]>(() => [])
  const ledger = perMember<CardMovement[]>(() => [])
  const nextNumber = idsAfter(8800202600000000n)

  /** All usable cards, or only the named one. */
  const usable = (member: Member, cardNo?: string) =>
    of(member).filter((card) => isUsable(card) && (!cardNo || card.cardNo === cardNo))

  const balance = (member: Member, cardNo?: string) => sum(usable(member, cardNo), (card) => card.balance)

  function check(member: Member, amount: number, cardNo?: string) {
    if (!(amount >= 0)) refuse('金额有误')
    if (amount > balance(member, cardNo)) refuse('礼品卡余额不足')
  }

  function move(member: Member, card: GiftCard, amount: number, bill: CardBill) {
    card.balance = yuan(card.balance + amount)
    ledger(member).unshift({
      ...bill,
      occurDate: bill.occurDate ?? timeText(),
      cardNo: card.cardNo,
      statusDesc: amount < 0 ? '消费' : '退款',
      amount,
      cdlYe: card.balance,
    })
  }

  /** A new card that belongs to nobody yet. */
  const make = (faceValue: number, fields: Partial<GiftCard> = {}): GiftCard => ({
    cardNo: nextNumber(),
    cdtNo: '01',
    cdtName: '青禾心意卡',
    imgUrl: '/pictures/gift/faces/heart.png',
    faceValue,
    balance: faceValue,
    minDate: dateText(),
    maxDate: NO_EXPIRY,
    scope: '青禾百货各门店及线上商城',
    ...fields,
  })

  return {
    of,
    ledger,
    usable,
    balance,
    check,
    make,

    issue(member: Member, faceValue: number, fields?: Partial<GiftCard>) {
      const card = make(faceValue, fields)
      of(member).push(card)
      return card
    },

    /** Empties one card after the other, or takes from the named card alone. */
    spend(member: Member, amount: number, bill: CardBill, cardNo?: string) {
      check(member, amount, cardNo)
      let rest = amount
      for (const card of usable(member, cardNo)) {
        const share = Math.min(rest, card.balance)
        if (share > 0) move(member, card, -share, bill)
        rest = yuan(rest - share)
      }
    },

    /** Returns a bill's money, or a part of it, to the cards it came from: never more than they paid. */
    refund(member: Member, billNo: string, amount = Infinity) {
      let rest = amount
      for (const card of of(member)) {
        const movements = ledger(member).filter(
          (each) => each.billNo === billNo && each.cardNo === card.cardNo,
        )
        const share = Math.min(rest, -sum(movements, (each) => each.amount))
        if (share <= 0) continue
        const { channel, shopName } = movements[0]
        move(member, card, share, { billNo, channel, shopName })
        rest = yuan(rest - share)
      }
    },
  }
}

export type GiftCards = ReturnType<typeof createGiftCards>
