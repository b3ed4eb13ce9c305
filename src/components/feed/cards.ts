import type { FeedCategory, MixedFeedItem } from '@/api/records/feed'
import type { GoodsSpu } from '@/api/records/goods'
import { RANKED } from '@/components/goods/columns'
import type { SwiperItem, WaterfallLook } from '@/components/goods/records'
import { pageUrl } from '@/platform/pages'
import { clockText } from '@/utils/clock'
import { isOn, listOf, numberOf } from '@/utils/values'

type Designed = number | string | boolean

/** The designer's settings for a mixed feed, and the cards that are inserted into it. */
export interface FeedLook extends WaterfallLook {
  coverImage?: string
  isSwiper?: Designed
  swiperobj?: SwiperItem
  isSpecial?: Designed
  specialImgUrl?: string
  specialImgRadius?: number | string
  specialUrl?: string
  isTheme?: Designed
  themeImgUrl?: string
  themeImgRadius?: number | string
  themeUrl?: string
}

interface PictureCard {
  kind: 'special' | 'theme' | 'picture'
  url?: string
  link?: string
  isRound: boolean
}

/** `key` identifies a card while its list grows. A blank card shows nothing, but takes its turn in a column. */
export type FeedCard = { key: unknown } & (
  | PictureCard
  | { kind: 'swiper'; swiper: SwiperItem }
  | { kind: 'goods'; goods: GoodsSpu; rank?: number }
  | { kind: 'live' | 'shop' | 'categories' | 'video'; item: MixedFeedItem }
  | { kind: 'blank' }
)

const ITEM_KINDS = { 2: 'live', 3: 'shop', 4: 'categories', 5: 'video' } as const

const swiperCard = (key: unknown, swiper?: SwiperItem): FeedCard =>
  listOf(swiper?.goodsList).length ? { key, kind: 'swiper', swiper: swiper! } : { key, kind: 'blank' }

function itemCard(item: MixedFeedItem): FeedCard {
  const type = Number(item.type)
  if (item.type === 'swiper') return swiperCard(item, item as SwiperItem)
  if (type === 1 && Number(item.goodsInfo?.id) > 0)
    return { key: item, kind: 'goods', goods: item.goodsInfo! }
  if (type === 6)
    return {
      key: item,
      kind: 'picture',
      url: item.url,
      link: item.linkUrl,
      isRound: isOn(item.themeImgRadius),
    }
  if (type in ITEM_KINDS) return { key: item, kind: ITEM_KINDS[type as keyof typeof ITEM_KINDS], item }
  return { key: item, kind: 'blank' }
}

function designerCard(kind: 'special' | 'theme', look: FeedLook): FeedCard {
  const url = look[`${kind}ImgUrl`]
  return { key: url, kind, url, link: look[`${kind}Url`], isRound: isOn(look[`${kind}ImgRadius`]) }
}

/** The feed's items and the designer's cards, in order. The first ten goods get their rank. */
export function cardsOf(items: MixedFeedItem[], look: FeedLook, themeIndex: number): FeedCard[] {
  const cards = items.map(itemCard)
  const ranked = cards.filter((card) => card.kind === 'goods').slice(0, RANKED)
  ranked.forEach((card, index) => (card.rank = index + 1))

  if (Number(look.isSwiper)) cards.unshift(swiperCard(look.swiperobj, look.swiperobj))
  if (Number(look.isSpecial))
    cards.splice(cards[0]?.kind === 'swiper' ? 1 : 0, 0, designerCard('special', look))
  if (Number(look.isTheme)) cards.splice(themeIndex, 0, designerCard('theme', look))
  return cards
}

/** In rpx. */
export function videoHeight({ videoWidth, videoHeight }: MixedFeedItem) {
  const ratio = numberOf(videoHeight) / numberOf(videoWidth)
  return ratio > 0 && Number.isFinite(ratio) ? 303 * ratio : 500
}

/** The height that a card is expected to have, in rpx. */
export function estimateHeight(card: FeedCard) {
  if (card.kind === 'blank') return 0
  if (card.kind === 'swiper') return 2 * (numberOf(card.swiper.height) || 150)
  return card.kind === 'video' ? videoHeight(card.item) + 100 : 540
}

/** 75 seconds are "01:15", 3725 are "01:02:05". */
export function formatTime(duration: number | string) {
  const seconds = numberOf(duration)
  return clockText(seconds, { hours: seconds >= 3600 })
}

const LEVELS = ['First', 'Second', 'Third', 'Fourth', 'Fifth']

export function categoryUrl({ id, name, hierarchy }: FeedCategory) {
  const level = LEVELS[Number(hierarchy) - 1]
  return pageUrl('/pages/goods/goods-list/index', { title: name, ...(level && { [`category${level}`]: id }) })
}
