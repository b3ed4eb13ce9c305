import type { GoodsSku, GoodsSpec, GoodsSpu } from '@/api/records/goods'
import { shops, type ShopKey } from '../shops'
import { priceText, yuan } from './basics'

export interface DemoSku extends GoodsSku {
  id: string
  spuId: string
  skuCode: string
  /** The names of its values, joined by ";". */
  specInfo: string
  specs: { specId: string; specValueId: string; specValueName: string }[]
  picUrl: string
  salesPrice: number
  /** The list price. */
  marketPrice: number
  goodsPoints?: number
  stock: number
  minBuyNum: number
  enable: '0' | '1'
}

export interface DemoGoods extends GoodsSpu {
  id: string
  shop: ShopKey
  shopId: string
  /** Name of the drawing. */
  art: string
  picUrls: string[]
  priceDown: string
  priceOriginal: string
  goodsPointsDown?: number
  goodsPointsUp?: number
  saleNum: number
  skus: DemoSku[]
  specTree: GoodsSpec[]
  specType: '0' | '1'
  shelf: '0' | '1'
  verifyStatus: '0' | '1'
  isShowShoppingCart: number
  /** One digit for each allowed mode: 0 express, 1 pick-up, 2 same-city. */
  distributionMode: string
  /** Only sold inside a card with a face of the buyer's own. */
  isForDiy?: boolean
  categoryFirst?: string
  categorySecond?: string
  categoryThird?: string
  categoryName?: string
  /** Its place in its brand's own category tree. */
  brandCategoryShopFirst?: string
  brandCategoryShopSecond?: string
}

export interface GoodsDraft {
  id: string
  /** Also sets the background of its pictures. */
  shop: ShopKey
  name: string
  /** An icon of the Noto emoji set. */
  art: string
  price: number
  /** The list price. */
  was?: number
  /** The price of points goods. */
  points?: number
  /** Spec rows, such as "颜色:白/黑;容量:30ml/50ml@60", where "@60" costs 60 yuan more. None: a single SKU. */
  specs?: string
  /** Changes to single SKUs by their `specInfo`, such as "白;50ml". Null leaves that combination out. */
  skus?: Record<string, Partial<DemoSku> | null>
  /** The stock of each SKU. */
  stock?: number
  /** Any other field of the record. */
  fields?: Partial<DemoGoods>
}

export const SpuType = { Points: 3, Exchange: 5, GiftCard: 6 } as const

export const isGiftCard = (goods: DemoGoods) => Number(goods.spuType) === SpuType.GiftCard
export const isForPoints = ({ spuType }: DemoGoods) =>
  Number(spuType) === SpuType.Points || Number(spuType) === SpuType.Exchange
export const isSentFree = ({ freightTemplat }: DemoGoods) => freightTemplat?.type === '2'
export const isOnSale = (goods: DemoGoods) => goods.shelf === '1' && goods.verifyStatus === '1'
/** Level codes rise with the level, and a guest counts as the lowest. */
export const isForLevel = ({ memberLevelLimit }: DemoGoods, erpCustType: unknown = 101) =>
  Number(erpCustType) >= Number(memberLevelLimit ?? 0)
export const isAvailable = (sku: DemoSku) => sku.enable === '1' && sku.stock > 0

const COLUMNS: Partial<Record<string, (goods: DemoGoods) => number>> = {
  price_down: (goods) => Number(goods.priceDown),
  sale_num: (goods) => goods.saleNum,
  create_time: (goods) => Number(goods.id),
}

/** Sorts by one of the backend's columns; without it the goods stay as they are. */
export function sortGoods(goods: DemoGoods[], column: string, isAscending: boolean) {
  const valueOf = COLUMNS[column]
  return valueOf ? goods.toSorted((a, b) => (valueOf(a) - valueOf(b)) * (isAscending ? 1 : -1)) : goods
}

function parseRows(goodsId: string, specs: string) {
  return (specs ? specs.split(';') : []).map((row, rowIndex) => {
    const [name, values] = row.split(':')
    const specId = `${goodsId}${rowIndex + 1}`
    return {
      specId,
      name,
      values: values.split('/').map((value, index) => {
        const [specValueName, surcharge = 0] = value.split('@')
        return {
          spec: { specId, specValueId: `${specId}${index + 1}`, specValueName },
          surcharge: Number(surcharge),
        }
      }),
    }
  })
}

const combinations = <Value>(rows: Value[][]) =>
  rows.reduce<Value[][]>((heads, row) => heads.flatMap((head) => row.map((value) => [...head, value])), [[]])

/** Builds a whole goods record. SKU ids are the goods id followed by "01", "02" and so on. */
export function makeGoods(draft: GoodsDraft): DemoGoods {
  const { id, shop, name, art, price, was = price, points, stock = 50 } = draft
  const rows = parseRows(id, draft.specs ?? '')
  const picUrls =
    draft.fields?.picUrls ?? [1, 2, 3].map((view) => `/pictures/goods/${shop}/${art}/${view}.png`)

  const skus = combinations(rows.map((row) => row.values)).flatMap((values, index): DemoSku[] => {
    const specs = values.map(({ spec }) => spec)
    const specInfo = specs.map((spec) => spec.specValueName).join(';')
    const changes = draft.skus?.[specInfo]
    if (changes === null) return []
    const surcharge = values.reduce((total, value) => total + value.surcharge, 0)
    const skuId = id + String(index + 1).padStart(2, '0')
    return [
      {
        id: skuId,
        spuId: id,
        skuCode: `QH${skuId}`,
        specInfo,
        specs,
        picUrl: picUrls[index % picUrls.length],
        salesPrice: yuan(price + surcharge),
        marketPrice: yuan(was + surcharge),
        goodsPoints: points,
        stock,
        minBuyNum: 0,
        enable: '1',
        ...changes,
      },
    ]
  })
  const prices = skus.map((sku) => sku.salesPrice)

  return {
    id,
    shop,
    art,
    name,
    picUrls,
    shopId: shops[shop].id,
    shopName: shops[shop].name,
    shopCode: shops[shop].id,
    floor: shops[shop].floor,
    priceDown: priceText(Math.min(...prices)),
    priceUp: priceText(Math.max(...prices)),
    priceOriginal: priceText(was),
    ...(points && {
      spuType: SpuType.Points,
      goodsPoints: points,
      goodsPointsDown: points,
      goodsPointsUp: points,
    }),
    saleNum: 0,
    skus,
    specType: rows.length ? '1' : '0',
    specTree: rows.map((row) => ({
      id: row.specId,
      value: row.name,
      leaf: row.values.map(({ spec }) => ({ id: spec.specValueId, value: spec.specValueName })),
    })),
    shelf: '1',
    verifyStatus: '1',
    inventoryState: skus.some(isAvailable) ? 0 : 1,
    isShowShoppingCart: points ? 0 : 1,
    memberLevelLimit: '',
    distributionMode: '012',
    freightTemplat: { type: price >= 99 ? '2' : '1' },
    ...draft.fields,
  }
}

/** The price breakdown of some units of a SKU, less a coupon's reduction. */
export function breakdown({ salesPrice, marketPrice }: DemoSku, quantity = 1, coupon = 0) {
  const promotions = yuan((marketPrice - salesPrice) * quantity)
  return {
    price: priceText(salesPrice),
    originalPrice: priceText(yuan(marketPrice * quantity)),
    promotionsDiscountPrice: priceText(promotions),
    discountPrice: priceText(0),
    coupon: priceText(coupon),
    totalDiscountPrice: priceText(yuan(promotions + coupon)),
    estimatedPrice: priceText(yuan(salesPrice * quantity - coupon)),
  }
}
