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
  shopId: Id
  name?: string
  address?: string
  latitude?: Amount
  longitude?: Amount
  /** Kilometres. */
  distance?: number
}

export interface DeliverySlot {
  startTime: string
  endTime: string
}
