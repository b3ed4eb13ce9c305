import type { SingleSpu } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { forgetDrafts } from '@/composables/expired-login'
import { readStorage, writeStorage } from '@/platform/storage'
import { getUserInfo } from '@/store/user'

/** The business of an order. It is sent as `orderType`. */
export enum Source {
  /** Also bargains and the orders of shopping guides. */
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

/** The same when it is read back: storage guarantees no field. */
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
  /** Whose it is. Missing when a guest has written it. */
  userId?: Id
}

const KEY = 'param-orderConfirm'
const CHECKOUT = '/pages/order/order-confirm/index'

export function writeHandOver(record: HandOver) {
  writeStorage(KEY, { ...record, userId: getUserInfo()?.id ?? undefined })
  // What was chosen for an earlier purchase is not meant for this one.
  forgetDrafts(CHECKOUT)
}

/** What a guest wants to buy belongs to whoever signs in for it. Nobody else sees what a member has written. */
export function readHandOver(): StoredHandOver {
  const { userId, ...record } = readStorage(KEY) ?? {}
  const user = getUserInfo()?.id
  if (userId && String(userId) !== String(user)) return {}
  if (user && !userId) writeStorage(KEY, { ...record, userId: user })
  return record
}

/** Opens the checkout page for the record that was written last, with a coupon selected. */
export const openCheckout = (couponId?: Id | null) =>
  toPage(CHECKOUT, { query: { couponId: couponId || undefined } })
