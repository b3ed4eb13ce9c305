import { segment } from './parts'
import type { GiftTransferRecord } from './records/gift-card'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

export interface TransferLaunch {
  wishWord: string
  userGiftCardTransferItem: {
    cardNo: string
    name?: string
    cardType?: string
    picUrl?: string
    faceValue?: Amount
  }[]
  /** Only when giving by SMS. */
  phone?: string
}

/** Gives gift cards to a friend. `data` is the transfer's id, or the message of a refusal. */
export const gifttransfer = (launch: TransferLaunch) =>
  request<Id | null>('/mallapi/gifttransfer/launch', 'post', launch)

/** Reads a transfer. `collect` accepts or declines it. */
export const receive = (id: Id) =>
  requestApi<GiftTransferRecord | null>(`/mallapi/gifttransfer/${segment(id)}`, 'get')

/** `operType` 1 takes the cards, 2 sends them back. */
export const collect = (answer: { transferId: Id; mobile?: string; operType: 1 | 2 }) =>
  requestApi('/mallapi/gifttransfer/receive', 'post', answer)

export const revoke = (data: { transferId: Id }) => requestApi('/mallapi/gifttransfer/revoke', 'post', data)

/** `type` is "1" for given and "2" for received transfers. */
export const giftPage = (query: PageQuery & { type: string; status?: string }) =>
  requestApi<Records<GiftTransferRecord> | null>('/mallapi/gifttransfer/page', 'get', query)

/** All pending transfers to the user's phone number. */
export const getByReceivePhones = () =>
  requestApi<GiftTransferRecord[] | null>('/mallapi/gifttransfer/getByReceivePhones', 'get')

/** Ready-made wishes for a gift. */
export const getWishword = () => request<{ content?: string }[] | null>('/mallapi/wishword/get', 'get')
