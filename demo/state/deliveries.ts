import type { DeliveryRequest } from '@/api/records/checkout'
import { refuse } from '../protocol'
import type { Addresses } from './addresses'
import type { Member } from './members'
import type { OrderLogistics } from './order-records'

const PICK_UP = '1'
/** Orders name their delivery by other codes than a checkout does. */
const DELIVERY_WAYS: Record<string, string> = { 0: '1', 1: '2', 2: '3' }
const AUTOMATIC = '4'

export const deliveryWayOf = (mode = '') => DELIVERY_WAYS[mode] ?? AUTOMATIC

/** Where an order goes, and when. What arrives by itself has no mode, and needs no place. */
export function logisticsOf(
  addresses: Addresses,
  member: Member,
  { userAddressId, shopTakeAddressIdMap, takeTime, deliveryTime }: DeliveryRequest,
  shopId: string,
  mode?: string,
): OrderLogistics | undefined {
  if (!mode) return undefined
  const place =
    mode === PICK_UP
      ? (addresses
          .pickupPoints(shopId)
          .find(({ id, shopId: owner = shopId }) => id === shopTakeAddressIdMap?.[owner]) ??
        refuse('请选择自提点'))
      : (addresses.of(member).find(({ id }) => id === userAddressId) ?? refuse('请选择收货地址'))
  const { provinceName, cityName, countyName, detailInfo, telNum, latitude, longitude } = place
  return {
    userName: 'userName' in place ? place.userName : place.shopName,
    address: [provinceName, cityName, countyName, detailInfo].join(''),
    ...{ telNum, latitude, longitude, takeTime, deliveryTime },
  }
}
