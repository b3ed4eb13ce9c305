import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import { places, regionOf } from '../map/city'
import { perMember } from './basics'

/** The fields of an address at one of the city's places. */
export function addressAt(title: string, door = '') {
  const { address, point } = places.find((place) => place.title === title)!
  const { province, city, district } = regionOf(point)
  return {
    provinceName: province,
    cityName: city,
    countyName: district,
    detailInfo: `${address} ${title}${door}`,
    latitude: point.lat,
    longitude: point.lng,
  }
}

const HOUSES = ['青禾百货总店', '青禾百货北苑店', '青禾百货江滨店']

/** Each member's addresses, the default one first, and the shops' pick-up points. */
export function createAddresses() {
  /** Shops hand out at all three houses unless their id has a smaller count here. */
  const pickupCounts: Record<string, number> = {}

  return {
    of: perMember<UserAddress[]>(() => []),
    pickupCounts,

    pickupPoints: (shopId: string): ShopTakeAddress[] =>
      HOUSES.slice(0, pickupCounts[shopId]).map((shopName, index) => ({
        id: `160100000000000000${index + 1}`,
        shopId,
        shopName,
        telNum: `0571-8800${index + 1}000`,
        ...addressAt(shopName, ' 1F 服务台'),
        isDefault: index === 0 ? '1' : '0',
      })),
  }
}

export type Addresses = ReturnType<typeof createAddresses>
