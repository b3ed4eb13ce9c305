import type { GoodsCategory } from '@/api/records/goods'
import { floorOf, pictured } from '../../design/entries'
import { GUIDE, SEASON } from '../../design/links'
import { categoryOf } from '../../goods'
import { brandsOf } from '../../merchandise/brands'
import { kindsOf } from '../../merchandise/kinds'
import type { Area } from '../../routes'
import { shops, type ShopKey } from '../../shops'

const LIST = '/pages/goods/goods-list/index'

const linksOf = (shop: ShopKey) =>
  [
    ['新品首发', 'sparkles', `${LIST}?type=1&shopId=${shops[shop].id}`],
    ['热销单品', 'sports-medal', `${LIST}?type=2&shopId=${shops[shop].id}`],
    ['热卖榜', 'trophy', `/pages/ranking/goods-ranking/index?id=${shop}`],
    ['逛专柜', 'shopping-bags', floorOf(shop)],
    ['楼层导览', 'department-store', GUIDE],
  ].map(([name, art, page]) => ({ id: art, name, page, picUrl: pictured(`goods/${shop}/${art}/1`) }))

const categories: Area = ({ catalogue }) => {
  const childrenOf = (parentId: string) => catalogue.categories.filter((each) => each.parentId === parentId)

  /** A tab of the category page: a banner, a grid for each category, the brands, and some links. */
  function tabOf(shop: ShopKey): GoodsCategory {
    const { categoryFirst, categorySecond, categoryThird, categoryName } = categoryOf(shop)
    const slides = [
      { id: '1', name: shops[shop].name, picUrl: pictured(`strips/${shop}`), page: floorOf(shop) },
      { id: '2', name: '新年礼遇季', picUrl: pictured('strips/new-year'), page: SEASON },
    ]
    const grids = childrenOf(categorySecond).map(({ id, name }) => ({
      id,
      name,
      type: '1',
      children: kindsOf(catalogue.listed().filter((goods) => goods.categoryThird === id)).map((kind) => ({
        ...kind,
        hierarchy: '4',
      })),
    }))
    const brands = brandsOf(shop).map((brand) => ({
      ...brand,
      shopBrandId: brand.id,
      shopBrandCategoryId: categorySecond,
      categoryType: '2',
    }))
    return {
      id: categoryFirst,
      name: categoryName.split('/')[0],
      children: [
        { id: `${categoryFirst}0`, name: '广告', type: '3', children: slides },
        ...grids,
        { id: `${categorySecond}8`, name: '推荐品牌', type: '1', categoryType: '2', children: brands },
        { id: categoryThird, name: '发现更多', type: '2', children: linksOf(shop) },
      ],
    }
  }

  return {
    'GET /mallapi/goodscategory/treeWithBrandByLevel': () => (Object.keys(shops) as ShopKey[]).map(tabOf),
    'GET /mallapi/goodscategory/categoryByParentId': ({ query }) => childrenOf(query.parentId),
  }
}

export default categories
