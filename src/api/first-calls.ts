import { requestConfig } from '@/config/request-settings'
import { readStorage } from '@/platform/storage'
import type { Id } from './records/result'

/*
 * What the app asks for first. index.html's first script does so before the endpoints have been read, and both must ask
 * for the same.
 */

export const themeCall = ['/mallapi/thememobile', 'get'] as const

const MICRO_PAGE = 3

export const designCall = (id: Id) =>
  ['/mallapi/pagedevise/detail', 'get', { pageType: MICRO_PAGE, id }] as const

/**
 * The home tab's design. The theme names it, but that seldom changes: so it is the last run's, and at the first start the
 * one that was current when the app was built.
 */
export const homeDesignId = () => readStorage('tabBar')?.[0]?.pagePathId ?? requestConfig.homePageId

export const advertCall = (query: { bigClass: string }) =>
  ['/mallapi/advertisementinfo/detail', 'get', query] as const

/** A page link without an SKU may carry the absent value as a text. */
const given = (id?: Id) => (id === undefined || id === 'undefined' || id === 'null' ? '' : id)

export interface GoodsQuery {
  id: Id
  skuId?: Id
  customerGoodsId?: Id
  /** Code of the user who has shared the goods. */
  scene: string
  /** The advert click that opened the app. */
  clickId: string
}

export const goodsCall = ({ id, skuId, customerGoodsId, scene, clickId }: GoodsQuery) =>
  [
    '/mallapi/goodsspu/getGoodsById',
    'get',
    { skuId: given(skuId), id, customerGoodsId: given(customerGoodsId), scene, clickId },
  ] as const
