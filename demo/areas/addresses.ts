import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import { places, regionOf } from '../map/city'
import { Refusal } from '../protocol'
import type { Area } from '../store'
import { pageOf } from './goods'

/** An address at one of the city's places. */
function at(title: string, door = '') {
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

const READY: UserAddress[] = [
  {
    id: '1701000000000000001',
    userName: '小禾',
    telNum: '13800138000',
    ...at('柳浪小区', ' 3 幢 502'),
    isDefault: '1',
  },
  {
    id: '1701000000000000002',
    userName: '小禾',
    telNum: '13800138000',
    ...at('梧桐里写字楼', ' B 座 11 楼'),
    isDefault: '0',
  },
]

/** Every shop of the department store hands out at its three houses. */
const pickupPoints: ShopTakeAddress[] = ['青禾百货总店', '青禾百货北苑店', '青禾百货江滨店'].map(
  (shopName, index) => ({
    id: `160100000000000000${index + 1}`,
    shopName,
    telNum: `0571-8800${index + 1}000`,
    ...at(shopName, ' 1F 服务台'),
    isDefault: index === 0 ? '1' : '0',
  }),
)

/** Kilometres along the earth's surface. */
function kilometres(lat: number, lng: number, point: ShopTakeAddress) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const [a, b] = [radians(lat), radians(Number(point.latitude))]
  const turn = radians(lng - Number(point.longitude))
  return 6371 * Math.acos(Math.min(1, Math.sin(a) * Math.sin(b) + Math.cos(a) * Math.cos(b) * Math.cos(turn)))
}

export const addresses: Area = ({ members }) => {
  const kept = new Map([[members.all[0].id, READY.map((address) => ({ ...address }))]])
  let lastId = 1701000000000000002n

  const addressesOf = (id: string) => {
    if (!kept.has(id)) kept.set(id, [])
    return kept.get(id)!
  }

  return {
    'GET /mallapi/useraddress/page': ({ member, query }) => pageOf(addressesOf(member().id), query),

    'POST /mallapi/useraddress': ({ member, body }) => {
      const list = addressesOf(member().id)
      const address = body as unknown as UserAddress
      if (!address.userName || !(Number(address.latitude) > 0)) throw new Refusal(1, '地址信息不完整')
      if (address.isDefault === '1') for (const each of list) each.isDefault = '0'
      const known = list.find(({ id }) => id === address.id)
      if (address.id && !known) throw new Refusal(1, '地址不存在')
      if (known) Object.assign(known, address)
      else list.unshift({ ...address, id: String(++lastId) })
      list.sort((a, b) => Number(b.isDefault) - Number(a.isDefault))
      return null
    },

    'DELETE /mallapi/useraddress/:id': ({ member, params }) => {
      const list = addressesOf(member().id)
      const place = list.findIndex(({ id }) => id === params.id)
      if (place < 0) throw new Refusal(1, '地址不存在')
      list.splice(place, 1)
      return null
    },

    'GET /mallapi/shoptakeaddress/getTaskAddr': ({ query }) =>
      pickupPoints.map((point) => ({ ...point, shopId: query.shopId })),

    'GET /mallapi/shoptakeaddress/getTaskAddrListByShopId': ({ query }) =>
      pickupPoints
        .map((point) => ({
          ...point,
          shopId: query.shopId,
          distance: Number(kilometres(Number(query.latitude), Number(query.longitude), point).toFixed(2)),
        }))
        .sort((a, b) => a.distance - b.distance),
  }
}
