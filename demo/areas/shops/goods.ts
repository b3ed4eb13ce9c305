import type { BrandCategory, ShopRow } from '@/api/shops'
import { brandById, brandPicture, CLOSED } from '../../brands'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { isForPoints, isOnSale, sortGoods, type DemoGoods } from '../../state/goods'
import { seedStock } from './stock'

/** A category's id is its name. Goods outside a brand's own tree stand under the mall's categories. */
function categoriesOf({ brandCategoryShopFirst, brandCategoryShopSecond, categoryName }: DemoGoods) {
  return brandCategoryShopFirst
    ? [brandCategoryShopFirst, brandCategoryShopSecond]
    : (categoryName?.split('/').slice(1) ?? [])
}

function matches(goods: DemoGoods, query: Record<string, string | undefined>) {
  const [main, sub] = categoriesOf(goods)
  const { brandCategoryShopFirst = main, brandCategoryShopSecond = sub, name = '' } = query
  return (
    brandCategoryShopFirst === main &&
    brandCategoryShopSecond === sub &&
    String(goods.name).includes(name) &&
    (query.inventoryState !== '0' || goods.inventoryState === 0)
  )
}

/** When a goods list is opened without a search, the app sends its title as the keyword. Every shop has such goods. */
const LIST_TITLES = ['热销', '热销单品', '新品首发']

/** What the shops sell: their sorted goods lists, their category trees, and the list of shops. */
const goods: Area = (state) => {
  seedStock(state)
  const { catalogue, prices } = state

  /** Unlike the mall's lists, a shop's own includes gift cards. */
  const soldBy = (shopId?: string) =>
    catalogue.goods.filter((item) => item.shopId === shopId && isOnSale(item) && !isForPoints(item))

  return {
    'GET /mallapi/goodsspu/page': ({ query, user }) => {
      const found = (query.shopId ? soldBy(query.shopId) : catalogue.listed()).filter((item) =>
        matches(item, query),
      )
      const column = query.brandSaleNumSort ? 'sale_num' : query.ascs || query.descs
      const sorted = sortGoods(found, column, Boolean(query.ascs))
      return pageOf(sorted, query, (item) => prices.priced(item, user))
    },

    'GET /mallapi/brandcategoryshop/tree': ({ query }): BrandCategory[] => {
      const paths = soldBy(brandById(query.brandId)?.id).map(categoriesOf)
      const named = (names: (string | undefined)[]) =>
        [...new Set(names)].flatMap((name) => (name ? { id: name, name } : []))
      return named(paths.map(([main]) => main)).map((category) => ({
        ...category,
        children: named(paths.map(([main, sub]) => (main === category.id ? sub : undefined))),
      }))
    },

    'GET /mallapi/shopinfo/getShopList': ({ query, user }): ShopRow[] => {
      const keyword = LIST_TITLES.includes(query.keyword) ? '' : (query.keyword ?? '')
      const hasWord = ({ name }: { name?: string }) => name?.includes(keyword)
      const found = catalogue.shops.filter(
        (shop) => shop.id !== CLOSED && (hasWord(shop) || soldBy(shop.id).some(hasWord)),
      )
      return pageOf(found, query).records.map(({ id, name }) => ({
        shopId: id,
        name,
        imgUrl: brandPicture('logo', id),
        goodsList: soldBy(id)
          .slice(0, 3)
          .map((item) => prices.priced(item, user)),
      }))
    },
  }
}

export default goods
