import type { Amount, Id } from './result'

/** A receiving address; its position is in the GCJ-02 datum. */
export interface UserAddress {
  id?: Id
  userName: string
  telNum: string
  provinceName: string
  cityName: string
  countyName: string
  detailInfo: string
  latitude?: Amount
  longitude?: Amount
  /** "1": the one offered first. */
  isDefault?: string
}

/** A shop's self-pickup point. */
export interface ShopTakeAddress {
  id: Id
  shopId?: Id
  shopName: string
  telNum?: string
  provinceName?: string | null
  cityName?: string | null
  countyName?: string | null
  detailInfo: string
  /** In the GCJ-02 datum. */
  latitude?: Amount
  longitude?: Amount
  /** How far it is from the position that was asked with, in kilometres. */
  distance?: number
  /** Set by the pickup page on the point that it hands back. */
  hover?: boolean
  /** "1": the shop's own choice. */
  isDefault?: string
}

export interface DeliverySlot {
  startTime: string
  endTime: string
}
