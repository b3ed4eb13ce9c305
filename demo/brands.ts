import { lookOf, looks } from './pictures/looks'
import { giftCardShop, shops, type ShopKey } from './shops'

export const BOUTIQUE = '309'
export const STATIONER = '310'
export const FLORIST = '311'
export const BAKERY = '312'
export const CLOSED = '313'

export interface Brand {
  /** The id of the brand's shop, and the code of its counter too. */
  id: string
  name: string
  nameEn?: string
  floor: string
  look: NonNullable<ReturnType<typeof lookOf>>
}

const ENGLISH: Partial<Record<ShopKey, string>> = { beauty: 'QINGHE BEAUTY', sport: 'NORTH SHORE' }

const like = (key: ShopKey, title: string, line: string, art: Brand['look']['art']) => ({
  ...looks[key],
  title,
  line,
  art,
})

/** The counters that have no floor page of their own. */
// prettier-ignore
export const smallShops: Brand[] = [
  { id: BOUTIQUE, name: '兰山居 茶生活馆', nameEn: 'LANSHANJU', floor: '5F', look: like('home', '山居有茶', '一盏清茶，半日闲', ['teapot', 'teacup-without-handle', 'leaf-fluttering-in-wind']) },
  { id: STATIONER, name: '拾光文创', floor: '4F', look: like('tech', '把日子写下来', '纸笔与小物', ['fountain-pen', 'notebook', 'artist-palette']) },
  { id: FLORIST, name: '花间集', floor: '1F', look: like('beauty', '即将开业', '鲜花每周到家', ['bouquet', 'tulip', 'sunflower']) },
  { id: BAKERY, name: '麦语烘焙', floor: 'B1', look: like('food', '每日现烤', '下午三点出炉', ['croissant', 'baguette-bread', 'pretzel']) },
  { id: CLOSED, name: '旧时光钟表', floor: '1F', look: like('women', '后会有期', '专柜已撤', ['mantelpiece-clock', 'watch', 'hourglass-done']) },
]

export const brands: Brand[] = [
  ...(Object.keys(shops) as ShopKey[]).map((key) => ({
    ...shops[key],
    nameEn: ENGLISH[key],
    look: looks[key],
  })),
  {
    ...giftCardShop,
    look: like('beauty', '把心意送到', '实体卡与电子卡', ['wrapped-gift', 'love-letter', 'ribbon']),
  },
  ...smallShops,
]

export const brandOfShop = (shopId: unknown) => brands.find(({ id }) => id === String(shopId))

/** A brand's id is its shop's less 300. The bakery has no brand. */
export const brandIdOf = (shopId: string) => (shopId === BAKERY ? undefined : String(Number(shopId) - 300))
export const brandById = (brandId: unknown) => brandOfShop(Number(brandId) + 300)

export const brandPicture = (kind: string, shopId: string) => `/pictures/brands/${kind}/${shopId}.png`
