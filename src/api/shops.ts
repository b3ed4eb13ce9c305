import { segment } from './parts'
import type { DesignedPage } from './records/design'
import type { Id, PageQuery, Records } from './records/result'
import { request } from './request'

export interface ShopInfo {
  id: Id
  name: string
  imgUrl?: string
  address?: string
  phone?: string
  brandId?: Id
  /** Code of the shop's counter in the stores' own system. */
  cabinetGroup?: string
  wxCustomerUrl?: string
  /** The QR code of its fans' group. */
  wxworkQrcode?: string
  /** 1: run by the group itself. */
  selfSupport?: number | string
  /** The viewer's follow record, and the number of followers. */
  collectId?: Id | null
  collectCount?: number | string
  [field: string]: unknown
}

export const shopInfoGetShopList = (query: PageQuery) =>
  request<ShopInfo[]>('/mallapi/shopinfo/getShopList', 'get', query)

export const shopInfoGet = (id: Id) => request<ShopInfo>(`/mallapi/shopinfo/${segment(id)}`, 'get')

/** The shop's news and activities. */
export const getShopDynamic = (query: PageQuery) =>
  request<Record<string, unknown>[]>('/mallapi/shopdynamic/getShopDynamic', 'get', query)

const SHOP_HOME = 2

export const pagedeviseShop = (shopId: Id) =>
  request<DesignedPage | null>('/mallapi/pagedevise', 'get', { pageType: SHOP_HOME, shopId })

export const brandCategoryShopTree = (query: { brandId: Id }) =>
  request<{ id: Id; name: string; children?: unknown[] }[]>('/mallapi/brandcategoryshop/tree', 'get', query, {
    showLoading: true,
  })

/* Memberships of a shop's brand */

export interface BrandVipMember {
  id: Id
  brandId: Id
  brandMemberId?: Id
  name?: string
  phone?: string
  [field: string]: unknown
}

export const brandvipmember = (data: { brandId: Id; shopId: Id; phone: string }) =>
  request('/mallapi/brandvipmember', 'post', data)

export const brandvipmembers = (data: BrandVipMember) =>
  request<unknown>('/mallapi/brandvipmember', 'put', data, { showLoading: true })

export const getBrandVipMember = (brandId: Id) =>
  request<{ brandVipMember?: BrandVipMember; userInfo?: { nickName?: string; phone?: string } }>(
    '/mallapi/brandvipmember/getBrandVipMember',
    'get',
    { brandId },
  )

export const mumberilist = (userId: Id) =>
  request<Records<BrandVipMember>>('/mallapi/brandvipmember/page', 'get', { userId })

/* Who answers questions */

export interface ServiceAgent {
  id: Id
  avatar?: string
  nickName?: string
  username?: string
}

export const customerServiceList = (shopId: Id) =>
  request<ServiceAgent[]>(`/mallapi/customerservice/list/${segment(shopId)}`, 'get')

export const platformCustomerServiceList = () =>
  request<ServiceAgent[]>('/mallapi/customerservice/platformList', 'get')
