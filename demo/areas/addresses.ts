import type { ShopTakeAddress, UserAddress } from '@/api/records/address'
import { pageOf } from '../paging'
import { refuse } from '../protocol'
import type { Area } from '../routes'
import { idsAfter } from '../state/basics'

/** Kilometres along the earth's surface. */
function kilometres(lat: number, lng: number, point: ShopTakeAddress) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const [a, b] = [radians(lat), radians(Number(point.latitude))]
  const turn = radians(lng - Number(point.longitude))
  return 6371 * Math.acos(Math.min(1, Math.sin(a) * Math.sin(b) + Math.cos(a) * Math.cos(b) * Math.cos(turn)))
}

const addressArea: Area = ({ addresses }) => {
  const nextId = idsAfter(1701000000000000100n)

  return {
    'GET /mallapi/useraddress/page': ({ member, query }) => pageOf(addresses.of(member()), query),

    'POST /mallapi/useraddress': ({ member, body }) => {
      const list = addresses.of(member())
      const address = body as unknown as UserAddress
      if (!address.userName || !(Number(address.latitude) > 0)) refuse('地址信息不完整')
      if (address.isDefault === '1') for (const each of list) each.isDefault = '0'
      const known = list.find(({ id }) => id === address.id)
      if (address.id && !known) refuse('地址不存在')
      if (known) Object.assign(known, address)
      else list.unshift({ ...address, id: nextId() })
      list.sort((a, b) => Number(b.isDefault) - Number(a.isDefault))
    },

    'DELETE /mallapi/useraddress/:id': ({ member, params }) => {
      const list = addresses.of(member())
      const index = list.findIndex(({ id }) => id === params.id)
      if (index < 0) refuse('地址不存在')
      list.splice(index, 1)
    },

    'GET /mallapi/shoptakeaddress/getTaskAddr': ({ query }) => addresses.pickupPoints(query.shopId),

    'GET /mallapi/shoptakeaddress/getTaskAddrListByShopId': ({ query }) =>
      addresses
        .pickupPoints(query.shopId)
        .map((point) => ({
          ...point,
          distance: Number(kilometres(Number(query.latitude), Number(query.longitude), point).toFixed(2)),
        }))
        .sort((a, b) => a.distance - b.distance),
  }
}

export default addressArea
