import { appConfig } from '@/config/settings'
import { decode, type Query } from '@/platform/pages'
import { ownOrigin } from '@/platform/system'
import { pairsOf } from '@/utils/query'

export interface Activation {
  /** The card's secret. */
  id: string
  /** The shop that issued the card; empty when the link names none. */
  shopid: string
}

export const isPositive = (text: string) => Number(text) > 0

/** The fields between a link's first and second "?". */
function fieldsOf(link: string): Activation {
  const { id = '', shopid = '' } = pairsOf(link.split('?')[1] ?? '')
  return { id, shopid }
}

/** What a scanned text asks for; undefined when it is no activation link. */
export function scannedActivation(text: string) {
  const prefix = `${appConfig.h5HostUrl || ownOrigin()}/cfshop-h5/ma/giftCardActivation`
  return text.startsWith(prefix) ? fieldsOf(decode(text)) : undefined
}

/** The cards that the page's query names, each once: `q` is a whole link, `id` a card's own id. */
export function queriedActivations({ q = '', id = '', shopid = '' }: Query): Activation[] {
  const link = fieldsOf(q)
  const linkShop = isPositive(link.shopid) ? link.shopid : ''
  if (id === link.id) return id ? [{ id, shopid: shopid || linkShop }] : []
  return [
    ...(isPositive(link.id) ? [{ id: link.id, shopid: linkShop || (id ? '' : shopid) }] : []),
    ...(id ? [{ id, shopid }] : []),
  ]
}
