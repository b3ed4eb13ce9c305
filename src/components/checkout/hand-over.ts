import type { SingleSpu } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { readStorage, writeStorage } from '@/platform/storage'
import { handOvers } from '@/store/hand-overs'
import { getUserInfo } from '@/store/user'

/** Where a purchase comes from. It is sent as `orderType`. */
export enum Source {
  /** The cart, bargains, and orders that a shopping guide has prepared. */
  Cart = 1,
  BuyNow = 2,
  FlashSale = 3,
  Points = 4,
  Exchange = 5,
  Relay = 6,
  CardList = 7,
  Prize = 8,
  NewCustomer = 9,
}

interface Relay {
  source: Source.Relay
  groupPurchaseIds: Id[]
  groupPurchaseHallId: Id
  goodsIds: Id[]
}

/** What is to be bought, as each way into the checkout page hands it over. */
export type HandOver =
  | { source: Source.Cart | Source.CardList; shoppingCarItemIds: Id[]; goodsIds: Id[] }
  | { source: Source.Cart; bargainId: Id; relationId: Id; bargainHallId: Id; shoppingCarItemIds?: SingleSpu }
  | { source: Source.BuyNow; shoppingCarItemIds: SingleSpu }
  | { source: Source.FlashSale; shoppingCarItemIds: Id; relationId: Id }
  | (Relay & { type: 1; shoppingCarItemIds: SingleSpu })
  | (Relay & { type: 2; shoppingCarItemIds: Id[] })

/** A `HandOver` that is read from storage, where any field may be missing. */
export interface StoredHandOver {
  source?: Source
  shoppingCarItemIds?: Id[] | SingleSpu | Id
  goodsIds?: Id[]
  bargainId?: Id
  relationId?: Id
  bargainHallId?: Id
  type?: number
  groupPurchaseIds?: Id[]
  groupPurchaseHallId?: Id
  /** It was ordered, so it is not offered again. */
  isOrdered?: boolean
  /** The user that it belongs to. Missing when a guest has written it. */
  userId?: Id
  /** The record's id in the URL of its checkout. */
  purchase?: string
}

const NEWEST = 'param-orderConfirm'
const CHECKOUT = '/pages/order/order-confirm/index'

/** Several checkouts can be open, one above the other, and each needs its record after a reload. */
const checkouts = handOvers<StoredHandOver>('checkout')

function write(purchase: string, record: StoredHandOver) {
  checkouts.write(purchase, record)
  return { ...record, purchase, userId: getUserInfo()?.id ?? undefined }
}

export const writeHandOver = (record: HandOver) =>
  writeStorage(NEWEST, write(Date.now().toString(36), record))

/**
 * The purchase that a checkout was opened for, or the newest one if the URL names none. A guest's purchase belongs to
 * the user who signs in for it. A member's purchase is never shown to anybody else.
 */
export function readHandOver(id?: string): StoredHandOver {
  const newest = readStorage(NEWEST) ?? {}
  const purchase = id ?? newest.purchase
  const kept = purchase && checkouts.read(purchase)
  // A copy of this tab may have ordered it.
  const isOrdered = purchase === newest.purchase && newest.isOrdered
  if (kept) return { ...kept, purchase, ...(isOrdered && { isOrdered }) }

  // The newest one is stored for longer.
  const { userId, ...record } = newest
  const user = getUserInfo()?.id
  const isOwn = userId ? String(userId) === String(user) : !user || !purchase
  if (purchase !== newest.purchase || !isOwn) return {}
  if (user && !userId) writeStorage(NEWEST, { ...newest, userId: user })
  return record
}

/** Marks this purchase as ordered, and all others that contain one of its cart lines. */
export function noteOrdered(id: string) {
  const ordered = readHandOver(id)
  const linesOf = ({ shoppingCarItemIds: lines }: StoredHandOver) => (Array.isArray(lines) ? lines : [])
  const isOver = (other: StoredHandOver) => linesOf(other).some((line) => linesOf(ordered).includes(line))
  const over = checkouts.readAll().filter(([purchase, record]) => purchase !== id && isOver(record))
  for (const [purchase, record] of [...over, [id, ordered] as const]) {
    const marked = write(purchase, { ...record, isOrdered: true })
    if (purchase === readStorage(NEWEST)?.purchase) writeStorage(NEWEST, marked)
  }
}

/** Opens the checkout page for the record that was written last, with a coupon selected. */
export const openCheckout = (couponId?: Id | null) =>
  toPage(CHECKOUT, {
    query: { couponId: couponId || undefined, purchase: readStorage(NEWEST)?.purchase },
  })
