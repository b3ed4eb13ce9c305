import { segment } from './parts'
import type { DesignedPage, Flag } from './records/design'
import type { GoodsSpu } from './records/goods'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi } from './request'

/** One brand counter of the store. Other records embed it, whole or in part. */
export interface ShopInfo {
  id: Id
  name: string
  /** The logo. */
  imgUrl?: string
  /** Behind the head of the shop's home, and behind its card on a flash sale. */
  headImg?: string
  backgroundImg?: string
  address?: string
  phone?: string
  /** How many users follow it, and the id of this user's favourite record if they do. */
  collectCount?: Amount
  collectId?: Id | null
  /** Code of the shop's counter in the stores' own system. */
  cabinetGroup?: string
  brand?: string
  brandId?: Id
  /** The store runs it itself. */
  selfSupport?: Flag
  /** "0": it has been taken down. */
  enable?: Flag
  /** Its customer-service chat, as a link and as the picture of a QR code. */
  wxCustomerUrl?: string
  wxworkQrcode?: string
}

/** A shop in the shop list. */
export interface ShopRow {
  shopId: Id
  name?: string
  imgUrl?: string
  goodsList?: GoodsSpu[] | null
}

export const shopInfoGetShopList = (query: PageQuery & { keyword?: string }) =>
  request<ShopRow[] | null>('/mallapi/shopinfo/getShopList', 'get', query)

export const shopInfoGet = (id: Id) => request<ShopInfo>(`/mallapi/shopinfo/${segment(id)}`, 'get')

/** A post of a shop's news feed. */
export interface ShopDynamic {
  id?: Id
  createTime?: string
  dyLabel?: string
  dyExplain?: string
  picUrlsList?: (string | null)[] | null
}

export const getShopDynamic = (query: PageQuery & { shopId?: Id; brandId?: Id }) =>
  request<ShopDynamic[] | null>('/mallapi/shopdynamic/getShopDynamic', 'get', query)

/** Unlike other designed pages, a shop's has its settings on `pageComponent` itself. */
export interface ShopDesign extends DesignedPage {
  pageComponent?: DesignedPage['pageComponent'] & {
    /** Only the first one counts: it dresses the home tab. */
    tabbarItems?: { text?: string; selectedIconPath?: string }[]
    textColor?: string
    tabTextColor?: string
    tabDefaultTextColor?: string
    shareShow?: Flag
    shareTitle?: string
    shareImageUrl?: string
  }
}

const SHOP_HOME = 2

export const pagedeviseShop = (shopId: Id) =>
  request<ShopDesign | null>('/mallapi/pagedevise', 'get', { pageType: SHOP_HOME, shopId })

export interface BrandCategory {
  id: Id
  name: string
  children?: BrandCategory[] | null
}

export const brandCategoryShopTree = (query: { brandId: Id }) =>
  requestApi<BrandCategory[] | null>('/mallapi/brandcategoryshop/tree', 'get', query)

/* Memberships of a shop's brand */

/** A user's membership of one brand, under the name and phone that the brand holds. */
export interface BrandVipMember {
  id: Id
  /** The member's number in the brand's own system. */
  brandMemberId?: Id
  name?: string
  phone?: string
  brandPoints?: Amount | null
}

export interface BrandVipConfig {
  /** Above the join form, and behind the member card. */
  logo?: string
  vipPic?: string
  /** HTML. */
  cardNotice?: string
  warrantAgreement?: string
  rightsNavigatePic?: string
  rightsPic?: string
  /** The banners for members and for everybody else. */
  joinPic?: string
  notJoinPic?: string
}

export interface BrandMembership {
  /** Missing for a guest. */
  userInfo?: { nickName?: string; phone?: string } | null
  /** Null or missing when the user is not a member. */
  brandVipMember?: BrandVipMember | null
  /** Missing when the brand runs no membership. */
  brandVipConfig?: BrandVipConfig | null
  brand?: { name?: string; nameEn?: string } | null
}

export interface BrandPointsRecord {
  transactionDateTime?: string | null
  description?: string
  /** Negative for points that were spent. */
  point?: Amount | null
}

/** Joins. */
export const brandvipmember = (data: { brandId: Id; shopId: Id; phone: string }) =>
  request('/mallapi/brandvipmember', 'post', data)

/** Edits a membership, and responds with whether the brand accepted the change. */
export const brandvipmembers = (data: Omit<BrandVipMember, 'brandPoints'> & { brandId: Id }) =>
  requestApi<boolean | null>('/mallapi/brandvipmember', 'put', data)

export const getBrandVipMember = (brandId: Id) =>
  request<BrandMembership | null>('/mallapi/brandvipmember/getBrandVipMember', 'get', { brandId })

/** A membership as the card bag lists it. */
export interface BrandCard extends BrandVipMember, Pick<BrandVipConfig, 'logo' | 'vipPic'> {
  shopId?: Id
  brandName?: string
}

/** The user's brand memberships. */
export const mumberilist = (userId: Id) =>
  request<Records<BrandCard>>('/mallapi/brandvipmember/page', 'get', { userId })

/* Customer service */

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
