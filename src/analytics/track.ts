import { startConfig } from '@/config/start-settings'
import { getUserInfo, type UserInfo } from '@/store/user'
import { withSdk } from './sdk'

export type Properties = Record<string, unknown>

const isMember = (user: UserInfo) => Number(user.erpCid) > 0

/** Sends one event. The user's properties override the caller's. */
export function senTrack(event: string, properties: Properties) {
  if (!startConfig.isSen) return
  const user = getUserInfo()
  const known = user && { is_login: isMember(user), vip_card_level: user.erpCustTypename }
  withSdk((sdk) => sdk.track({ event, properties: { ...properties, ...known } }))
}

/** The goods record as events need it; every goods record of the backend has these fields. */
export interface TrackedGoods {
  id?: string | number
  name?: string
  shopId?: string | number
  shopCode?: string
  inventoryState?: number | string
  floor?: string
  categoryId?: string | number
  brand?: string
  cabinetGroup?: string
  isPresale?: number | string
  saleNum?: number | string
  formatType?: string | number
}

/** Sends one event about goods; the caller's properties replace the goods' own. */
export function senGoods(event: string, properties: Properties, goods: TrackedGoods) {
  senTrack(event, {
    goods_id: goods.id,
    goods_name: goods.name,
    store_id: goods.shopCode,
    goods_status: Number(goods.inventoryState) === 1 ? '售罄' : '有货',
    LCID: goods.floor,
    PLID: goods.categoryId,
    goods_brand_id: goods.brand || '',
    shoppe_id: goods.cabinetGroup || '',
    vender_id: goods.shopId,
    is_pre_sale: Number(goods.isPresale) === 1,
    goods_sale: goods.saleNum,
    business_format: goods.formatType,
    ...properties,
  })
}

interface Discounts {
  promotionsDiscountPrice?: string | number
  discountPrice?: string | number
  coupon?: string | number
}

/** The kinds of discount on a goods item, as events list them. */
export const promotionTypes = (price?: Discounts) => [
  ...(Number(price?.promotionsDiscountPrice) > 0 ? ['折扣'] : []),
  ...(Number(price?.coupon) > 0 || Number(price?.discountPrice) > 0 ? ['优惠券'] : []),
]

/** Identifies the analytics user by the member id. */
export function senLogin(user: UserInfo | null | undefined) {
  if (startConfig.isSen && user && isMember(user)) withSdk((sdk) => sdk.login({ id: String(user.erpCid) }))
}

/** Without this, the SDK counts whoever uses the phone next as the member who was named last. */
export function senLogout() {
  if (startConfig.isSen) withSdk((sdk) => sdk.logout())
}

/** The failure reason that events report. */
export const failReason = (reason: unknown): string => {
  const { msg, message } = Object(reason) as { msg?: string; message?: string }
  return msg || message || JSON.stringify(reason) || ''
}
