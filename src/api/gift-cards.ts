import type { GiftCardBill, GiftCardItem, GiftCardRecord, GiftCardSummary } from './records/gift-card'
import type { GoodsSpu } from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

interface NumberedPage {
  pageNo: number
  pageSize: number
}

export interface GiftCardQuery extends Partial<NumberedPage> {
  /** "Y": usable cards, "N": the others. */
  status?: 'Y' | 'N'
  canTransfer?: 'Y'
  /** Only the cards of this counter. */
  cabinetGroup?: Id
}

export const myGiftCardList = (query: GiftCardQuery) =>
  request<(GiftCardSummary & { cardList?: GiftCardItem[] | null }) | null>(
    '/mallapi/giftCard/list',
    'post',
    query,
  )

export interface CardGoodsFilters {
  /** 1: physical cards, 2: electronic ones. */
  type?: 1 | 2
  /** "0": in stock only. */
  ifAvailable?: '0'
  columns?: 'price_down' | 'sale_num'
  /** 1: ascending, "0": descending. */
  sortType?: 1 | '0'
}

/** The cards on sale. */
export const giftCardList = (query: PageQuery & CardGoodsFilters) =>
  requestApi<Records<GoodsSpu> | null>('/mallapi/giftCard/suggest', 'get', query)

/** Binds a card to the member, by the secret `id` of its activation link. */
export const bindCardCode = (query: { cardpwd: string }) => requestApi('/mallapi/giftCard/bind', 'get', query)

export const getRecords = (query: NumberedPage & { cardNo: string }) =>
  requestApi<GiftCardRecord[] | null>('/mallapi/giftCard/records', 'get', query)

/** `reqDate` is a month, "2026-05"; `channel` is "0" online or "1" in a store. */
export const getCardbill = (query: NumberedPage & { reqDate: string; channel?: string }) =>
  requestApi<GiftCardBill[] | null>('/mallapi/giftCard/bill', 'get', query)

/** The goods behind a physical card with a face of the user's own. */
export const getGiftCardSubstance = () => requestApi<GoodsSpu | null>('/mallapi/giftCard/substance', 'get')
