import { segment } from './parts'
import type { DeliverySlot, ShopTakeAddress, UserAddress } from './records/address'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

export const userAddressPage = (query: PageQuery & { isDefault?: string }) =>
  request<Records<UserAddress>>('/mallapi/useraddress/page', 'get', query)

export const userAddressSave = (address: UserAddress) => requestApi('/mallapi/useraddress', 'post', address)

export const userAddressDel = (id: Id) => requestApi(`/mallapi/useraddress/${segment(id)}`, 'delete')

/** A shop's self-pickup points. */
export const getTaskAddr = (query: { shopId: Id }) =>
  request<ShopTakeAddress[]>('/mallapi/shoptakeaddress/getTaskAddr', 'get', query)

/** A shop's self-pickup points, the nearest to a position first, with their `distance` from it. */
export const getTaskAddrListByShopId = (data: { longitude: Amount; latitude: Amount; shopId: Id }) =>
  requestApi<ShopTakeAddress[] | null>('/mallapi/shoptakeaddress/getTaskAddrListByShopId', 'get', data)

export const deliverytimeperiod = (query: { userAddressId: Id; shopId: Id }, options?: RequestOptions) =>
  request<{ toDay: DeliverySlot[]; nextDay: DeliverySlot[] }>(
    '/mallapi/deliverytimeperiod',
    'get',
    query,
    options,
  )

/** When an order can be picked up: times by day. */
export const gettime = (options?: RequestOptions) =>
  requestApi<Record<string, string[]>>('/mallapi/deliverytimeperiod/oneself', 'get', undefined, options)
