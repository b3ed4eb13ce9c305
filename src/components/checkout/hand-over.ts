import type { SingleSpu } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { forgetDrafts } from '@/composables/expired-login'
import { readStorage, writeStorage } from '@/platform/storage'
import { getUserInfo } from '@/store/user'
import { listOf } from '@/utils/values'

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
  | { source: Source.BuyNow | Source.Points | Source.Exchange; shoppingCarItemIds: SingleSpu }
  | { source: Source.FlashSale; shoppingCarItemIds: Id; relationId: Id }
  | (Relay & { type: 1; shoppingCarItemIds: SingleSpu })
  | (Relay & { type: 2; shoppingCarItemIds: Id[] })

/** The same record when it is read from storage, where any field may be missing. */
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
  /** The record's id in the URL of its checkout. Earlier versions wrote none. */
  purchase?: string
}

const NEWEST = 'param-orderConfirm'
const EARLIER = 'earlierCheckouts'
const CHECKOUT = '/pages/order/order-confirm/index'
/** Several checkouts can be open, one above the other, and each needs its record after a restart. */
const MOST_EARLIER = 10

/** The newest first. */
const readAll = () => [readStorage(NEWEST) ?? {}, ...listOf(readStorage(EARLIER))]

function writeAll([newest, ...earlier]: StoredHandOver[]) {
  writeStorage(NEWEST, newest)
  writeStorage(EARLIER, earlier.slice(0, MOST_EARLIER))
}

export function writeHandOver(record: HandOver) {
  const purchase = Date.now().toString(36)
  writeAll([{ ...record, purchase, userId: getUserInfo()?.id ?? undefined }, ...readAll()])
  // Choices from an earlier purchase must not apply to this one.
  forgetDrafts(CHECKOUT)
}

/**
 * The purchase that a checkout was opened for, or the newest one if the URL names none. A guest's purchase belongs to
 * the user who signs in for it. A member's purchase is never shown to anybody else.
 */
export function readHandOver(id?: string): StoredHandOver {
  const records = readAll()
  const found = id ? records.find(({ purchase }) => purchase === id) : records[0]
  const { userId, ...record } = found ?? {}
  const user = getUserInfo()?.id
  if (userId && String(userId) !== String(user)) return {}
  if (user && !userId) writeAll(records.map((each) => (each === found ? { ...each, userId: user } : each)))
  return record
}

/** Marks this purchase as ordered, and all others that contain one of its cart lines. */
export function noteOrdered(id: string) {
  const { shoppingCarItemIds: ordered } = readHandOver(id)
  const lines = Array.isArray(ordered) ? ordered : []
  const isOver = ({ purchase, shoppingCarItemIds: others }: StoredHandOver) =>
    purchase === id || (Array.isArray(others) && others.some((line) => lines.includes(line)))
  writeAll(readAll().map((record) => (isOver(record) ? { ...record, isOrdered: true } : record)))
}

/** Opens the checkout page for the record that was written last, with a coupon selected. */
export const openCheckout = (couponId?: Id | null) =>
  toPage(CHECKOUT, {
    query: { couponId: couponId || undefined, purchase: readStorage(NEWEST)?.purchase },
  })
