import { requestConfig } from '@/config/request-settings'
import { readStorage } from '@/platform/storage'
import type { Id } from './records/result'

/*
 * The app's very first requests. The first script in index.html sends them before the app's code has loaded. The app
 * must build exactly the same ones to find their responses.
 */

export const themeCall = ['/mallapi/thememobile', 'get'] as const

const MICRO_PAGE = 3

export const designCall = (id: Id) =>
  ['/mallapi/pagedevise/detail', 'get', { pageType: MICRO_PAGE, id }] as const

/**
 * The id of the home tab's design. The theme names it, but arrives late and seldom changes it. So this is the id of the
 * last run or, at the first start, the one from the build's settings.
 */
export const homeDesignId = () => readStorage('tabBar')?.[0]?.pagePathId ?? requestConfig.homePageId

export const advertCall = (query: { bigClass: string }) =>
  ['/mallapi/advertisementinfo/detail', 'get', query] as const

/** A link to a page without an SKU may carry "undefined" or "null" as a text. */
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
