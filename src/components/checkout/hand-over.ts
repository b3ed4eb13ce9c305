import type { SingleSpu } from '@/api/records/checkout'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { readStorage, writeStorage } from '@/platform/storage'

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
}

const KEY = 'param-orderConfirm'

export const writeHandOver = (record: HandOver) => writeStorage(KEY, record)

export const readHandOver = (): StoredHandOver => readStorage(KEY) ?? {}

/** Opens the checkout page for the record that was written last, with a coupon selected. */
export const openCheckout = (couponId?: Id | null) =>
  toPage('/pages/order/order-confirm/index', { query: { couponId: couponId || undefined } })
