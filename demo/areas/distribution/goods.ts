import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { sum } from '../../state/basics'
import { commissionOn } from '../../state/commissions'
import type { DemoGoods } from '../../state/goods'

/** What one unit of the dearest SKU earns. */
const rebateOf = ({ rebateAmount, priceUp }: DemoGoods) =>
  Number(rebateAmount ?? commissionOn(Number(priceUp)))

/** The goods that affiliates share, and those of them that sold. */
const area: Area = ({ catalogue, commissions, prices }) => {
  const linesOf = (member: { id: string }, goods: DemoGoods) =>
    commissions.of(member).lines.filter(({ spuId }) => spuId === goods.id)
  const soldBy = (member: { id: string }) => catalogue.goods.filter((goods) => linesOf(member, goods).length)

  const categoriesOf = (goods: DemoGoods[]) =>
    catalogue.categories
      .filter(({ id }) => goods.some(({ categorySecond }) => categorySecond === id))
      .map(({ id, name }) => ({ id, name }))

  function sorted(goods: DemoGoods[], query: Record<string, string>, earnedOn = rebateOf) {
    const keys: Partial<Record<string, (item: DemoGoods) => number>> = {
      'goods_spu.sale_num': ({ saleNum }) => saleNum,
      'goods_spu.price_down': ({ priceDown }) => Number(priceDown),
      rebate_amt: rebateOf,
      distributionCommissionNum: earnedOn,
    }
    const keyOf = keys[query.ascs || query.descs]
    const direction = query.ascs ? 1 : -1
    const found = goods.filter(
      ({ categorySecond }) => !query.categorySecond || categorySecond === query.categorySecond,
    )
    return keyOf ? found.toSorted((a, b) => direction * (keyOf(a) - keyOf(b))) : found
  }

  return {
    'GET /mallapi/distribution/redesCategorySecond': ({ member }) =>
      member() && categoriesOf(catalogue.listed()),

    'GET /mallapi/distribution/myCategorySecond': ({ member }) => categoriesOf(soldBy(member())),

    'GET /mallapi/distribution/page': ({ member, query }) =>
      pageOf(sorted(catalogue.listed(), query), query, (goods) => ({
        ...prices.priced(goods, member()),
        rebateAmount: rebateOf(goods).toFixed(2),
      })),

    'GET /mallapi/distributionorderitem/page': ({ member, query }) => {
      const earnedOn = (goods: DemoGoods) => sum(linesOf(member(), goods), ({ commission }) => commission)
      return pageOf(sorted(soldBy(member()), query, earnedOn), query, (goods) => {
        const priced = prices.priced(goods, member())
        const lines = linesOf(member(), goods)
        const returned = lines.filter(({ refund }) => refund !== '0')
        const [first, ...others] = priced.skus
        const sold = {
          distributionSaleNum: sum(lines, ({ quantity }) => quantity),
          distributionRefundNum: sum(returned, ({ refund, quantity }) => (refund === '1' ? quantity : 1)),
          distributionCommissionNum: earnedOn(goods).toFixed(2),
        }
        return {
          ...priced,
          rebateAmount: rebateOf(goods).toFixed(2),
          skus: [{ ...first, ...sold }, ...others],
        }
      })
    },
  }
}

export default area
