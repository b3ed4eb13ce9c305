import { getCurrentTitle } from '@/analytics/titles'
import { promotionTypes, senGoods } from '@/analytics/track'
import { dataAddSharerUserCode } from '@/store/sharer'
import { succeeded, withClickId } from './parts'
import type { Cart, CartEstimate, CartFilter, CartRow } from './records/cart'
import type { GoodsSku, GoodsSpu } from './records/goods'
import type { OrderItem } from './records/order'
import type { ApiResult, Id, PageQuery } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/** The `type` of a relay hall's cart and of the gift-card list, which are carts of their own. */
export const RELAY_CART = 2
export const CARD_LIST = 3

export interface CartKind {
  type?: Id
  /** The relay's hall. */
  marketHallId?: Id
}

export const shoppingCartPage = (query?: PageQuery & CartFilter & CartKind, options?: RequestOptions) =>
  request<Cart>('/mallapi/shoppingcart/page', 'get', dataAddSharerUserCode(query), options)

export const shoppingCartAdd = (row: Omit<CartRow, 'id'>) =>
  requestApi<CartRow>('/mallapi/shoppingcart', 'post', withClickId(dataAddSharerUserCode(row)))

/** A new quantity, or with the SKU's fields another variant of the goods. */
export const shoppingCartUpdate = (row: Pick<CartRow, 'id' | 'quantity'> & Partial<CartRow>) =>
  requestApi('/mallapi/shoppingcart', 'put', dataAddSharerUserCode(row))

export const shoppingCartDel = (data: { ids: Id[] }) =>
  request('/mallapi/shoppingcart/del', 'post', dataAddSharerUserCode(data))

/** What some rows of the cart cost together; `ids` joins theirs by ",". */
export const cartEstimatePrice = (query: { type?: Id; ids: string }, options?: RequestOptions) =>
  requestApi<CartEstimate | null>(
    '/mallapi/shoppingcart/cartEstimatePrice',
    'get',
    dataAddSharerUserCode(query),
    options,
  )

/** Puts a goods item's first variant into the cart; returns how many it then holds. */
export async function defaultAdd(data: {
  spuId: Id
  [field: string]: unknown
}): Promise<ApiResult<{ count: number }>> {
  const response = await request<number>('/mallapi/shoppingcart/defaultAdd', 'post', data)
  return succeeded(response) ? { ...response, data: { count: response.data } } : response
}

interface Rebought {
  goodsSku?: GoodsSku | null
  goodsSpu?: GoodsSpu | null
}

/** Puts an order's items into the cart again. */
export async function batchAdd(items: OrderItem[]) {
  const response = await request<Rebought[] | null>('/mallapi/shoppingcart/batchAdd', 'post', items)
  if (succeeded(response)) for (const bought of response.data ?? []) reportRebought(bought)
  return response
}

function reportRebought({ goodsSku, goodsSpu }: Rebought) {
  // What can't be described is not reported. It is in the cart all the same.
  if (!goodsSku || !goodsSpu) return
  const price = goodsSpu.estimatedPriceVo
  senGoods(
    'GoodsAddToCart',
    {
      forward_source: getCurrentTitle(1),
      source_module: '订单列表再次购买',
      activity_id: '',
      sku_id: goodsSku.id,
      sku_name: goodsSku.specInfo || `${goodsSpu.name}-单规格`,
      goods_crossed_price: Number(price?.originalPrice),
      goods_strike_price: Number(price?.estimatedPrice),
      promotion_type_list: promotionTypes(price),
      is_recommend_goods: false,
      is_flash_sale: false,
    },
    goodsSpu,
  )
}
