import { withClickId } from './parts'
import type { MixedFeedItem } from './records/feed'
import type { GoodsSpu } from './records/goods'
import type { Id, Records } from './records/result'
import type { SearchQuery, SearchResult, Suggestions } from './records/search'
import { request, requestApi } from './request'

interface HotWords {
  result: { name: string }[]
  request_id?: string
}

/** Popular search words. */
export const searchFindList = (query: { hit: number }) =>
  request<HotWords>('/mallapi/os/getHotSearchList', 'get', query)

/** The words that the search box shows while it is empty. */
export const HitSearchList = (query: { hit: number }) =>
  request<HotWords>('/mallapi/os/getHitSearchList', 'get', query)

/** Suggestions for what the user is typing. */
export const searchDownList = (query: { hit: number; query: string }) =>
  request<Suggestions>('/mallapi/os/getSuggestList', 'get', query, { quiet: true })

export const searchList = (query: SearchQuery) =>
  request<{ result?: SearchResult | null } | null>('/mallapi/os/getSearchList', 'get', withClickId(query))

/** The reasons that a user can give for a bad search result. */
export const getSearchfeedback = () => requestApi<string[] | null>('/mallapi/searchfeedback/get', 'get')

export const addSearchfeedback = (data: { words: string; content: string }) =>
  requestApi('/mallapi/searchfeedback', 'post', data)

/** Goods like the one with this id. */
export const getGoodsRecom = (query: { id: Id }) =>
  requestApi<GoodsSpu[] | null>('/mallapi/goodsspu/recommendations', 'get', query)

/** Nobody has asked for these goods, so a failure shows no dialog: it would lie over a payment's result, too. */
export const getRecommendList = (query: { sceneId: string; itemId?: Id; returnCount?: number }) =>
  request<GoodsSpu[]>('/mallapi/ar/getRecommendList', 'get', query, { quiet: true })

/** Goods that are recommended to a user. */
export const getRecSpuCodeByUserId = (query: { userId: Id; count: number }) =>
  request<GoodsSpu[]>('/mallapi/recommendspu/getRecSpuCodeByUserId', 'get', query)

/** The mixed feed of goods, shops and articles. */
export const getRecommendMixedList = (query: { current: number; size: number; businessType: string }) =>
  request<Records<MixedFeedItem>>('/mallapi/product/page', 'get', query)

/** Tells the recommendations what the user did with an item. */
export const dataController = (event: { bhv_type: 'share' | 'stay'; bhv_value?: number; item_id: Id }) =>
  request('/mallapi/ar/dataController', 'post', { ...event, sceneId: 'sy101,shop002' }, { quiet: true })
