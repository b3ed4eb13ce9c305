import { segment } from './parts'
import type { GoodsMarks, GoodsSpu } from './records/goods'
import type { Id, PageQuery, Records } from './records/result'
import { request } from './request'

/** An article as lists show it. */
export interface ArticleEntry {
  id: Id
  picUrl: string
  articleTitle: string
  authorName?: string
  updateTime?: string
  goodsMarkInfoVo?: GoodsMarks | null
}

export interface Article extends ArticleEntry {
  /** HTML. */
  articleContent: string
  /** The goods that the article is about. */
  articleInfoItemList?: { spuId: Id }[]
}

export interface ArticleCategory {
  id: Id
  name: string
}

export const articlePage = (query: PageQuery & { categoryId?: Id; isHot?: string }) =>
  request<Records<ArticleEntry>>('/mallapi/articleinfo/page', 'get', query)

export const articleCategoryPage = (query: PageQuery) =>
  request<Records<ArticleCategory>>('/mallapi/articlecategory/page', 'get', query)

export const articleGet = (id: Id) => request<Article | null>(`/mallapi/articleinfo/${segment(id)}`, 'get')

/** `ids` joins the goods' ids by ",". */
export const articleGetGoods = (ids: string) =>
  request<GoodsSpu[] | null>('/mallapi/goodsspu/listByIds', 'get', { ids })
