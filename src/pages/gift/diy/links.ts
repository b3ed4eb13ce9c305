import type { CardType } from '@/api/card-faces'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { navigateTo, pageUrl } from '@/platform/pages'

const DIY = '/pages/gift/diy/'

export const BACKGROUNDS = '/pages/gift/diy/create-gift-card/index'
export const DECORATION = '/pages/gift/diy/create-gift-card/add-widget'
export const CROPPER = '/pages/gift/diy/create-gift-card/cropper-image'
export const THEMES = `${DIY}select-theme/index`
export const RECEIVE_GIFT = `${DIY}receive/index`

export const Card = { Physical: 1, Electronic: 2 } as const

/** The card type of a page's query: 1 is a physical card, anything else an electronic one. */
export const cardTypeOf = (value: unknown, missing: CardType = Card.Physical): CardType => {
  if (value === undefined || value === '') return missing
  return Number(value) === Card.Physical ? Card.Physical : Card.Electronic
}

export interface ChosenFace {
  /** The URL of the face's picture. */
  imageUrl: string
  /** The background, theme or saved face that it came from. */
  cardFaceId?: Id
  collected: boolean
}

/** Opens the page that chooses what a card with this face will contain. */
export function chooseGifts({ imageUrl, collected, cardFaceId }: ChosenFace, diyCardType: CardType) {
  const page = diyCardType === Card.Physical ? 'select-prezzie2' : 'select-prezzie'
  const query = { imageUrl, collected: Number(collected), cardFaceId: cardFaceId ?? '', diyCardType }
  navigateTo(pageUrl(`${DIY}${page}/index`, query))
}

/** `order` is the name of the record in `diyOrders`. */
export const confirmOrder = (diyType: CardType, order: string) =>
  toPage(`${DIY}order-confirm/index`, { query: { diyType, order } })
