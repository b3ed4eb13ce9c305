import type { Tracking } from '@/analytics/v-track'
import type { GoodsCategory } from '@/api/records/goods'
import { pageUrl, type QueryValues } from '@/platform/pages/url'
import { listOf } from '@/utils/values'

/* The server's category tree, shaped into what the page shows. */

/** Something to tap. Without a link it opens the whole goods list. */
export interface Entry {
  name: string
  picUrl?: string
  link?: string
  track: Tracking
}

export interface Section {
  name: string
  /** Brand sections have no link in their header, and show their entries in pages. */
  header?: Entry
  entries: Entry[]
}

export interface CategoryTab {
  name: string
  slides: Entry[]
  sections: Section[]
}

export const BRANDS_PER_PAGE = 12

const Type = { Categories: 1, Links: 2, Banner: 3 }
const BRANDS = 2

/** The levels below the first: their numeral, and the goods list's query key. */
const LEVELS: Record<string, [numeral: string, key: string] | undefined> = {
  2: ['二', 'categorySecond'],
  3: ['三', 'categoryThird'],
  4: ['四', 'categoryFourth'],
  5: ['五', 'categoryFifth'],
}

const goodsList = (query: QueryValues) => pageUrl('/pages/goods/goods-list/index', query)

const listTrack = (numeral: string, id: string | number, suffix = id) => ({
  id: `navTor${id}`,
  name: `查看${numeral}级分类商品${suffix}`,
  content: `点击查看对应${numeral}级分类商品列表${suffix}`,
})

function levelEntry({ id, name, picUrl }: GoodsCategory, level: unknown): Entry | undefined {
  const [numeral, key] = LEVELS[String(level)] ?? []
  return numeral && key
    ? { name, picUrl, link: goodsList({ [key]: id, title: name }), track: listTrack(numeral, id, name) }
    : undefined
}

const linkEntry = ({ name, picUrl, page }: GoodsCategory, track: Tracking): Entry => ({
  name,
  picUrl,
  link: page,
  track,
})

const numbered = (name: string, content: string, index: number) => ({
  id: `navTor${index}`,
  name: name + index,
  content: content + index,
})

function brandEntry(
  { name, picUrl, shopBrandCategoryId, shopBrandId, categoryType }: GoodsCategory,
  index: number,
): Entry {
  const link = goodsList({
    categorySecond: shopBrandCategoryId,
    title: name,
    shopBrandId,
    categoryType,
    name,
  })
  return { name, picUrl, link, track: listTrack('二', (index % BRANDS_PER_PAGE) + 1) }
}

function gridEntry(node: GoodsCategory, index: number, type: number) {
  if (type === Type.Links) return linkEntry(node, numbered('点击分类跳转', '点击分类跳转到对应页面', index))
  if (type !== Type.Categories) return undefined
  return Number(node.hierarchy) === 1
    ? linkEntry(node, listTrack('一', index))
    : levelEntry(node, node.hierarchy)
}

function sectionOf(node: GoodsCategory): Section {
  const children = listOf(node.children)
  if (Number(node.categoryType) === BRANDS) return { name: node.name, entries: children.map(brandEntry) }
  const entries = children.flatMap((child, index) => gridEntry(child, index + 1, Number(node.type)) ?? [])
  return { name: node.name, header: levelEntry(node, 3), entries }
}

const isBanner = ({ type }: GoodsCategory) => Number(type) === Type.Banner

/** Sections without entries are dropped, and so are the tabs that this leaves empty. */
export function tabsOf(tree?: GoodsCategory[] | null): CategoryTab[] {
  return listOf(tree).flatMap(({ name, children }) => {
    const nodes = listOf(children).filter((node) => listOf(node.children).length)
    if (!nodes.length) return []
    const slides = listOf(nodes.find(isBanner)?.children).map((slide, index) =>
      linkEntry(slide, numbered('点击广告', '点击轮播广告进入详情页', index + 1)),
    )
    return { name, slides, sections: nodes.filter((node) => !isBanner(node)).map(sectionOf) }
  })
}
