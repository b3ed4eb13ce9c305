import type { GoodsSku, GoodsSpec, GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { hasStock, isAvailable, minBuyNumOf, stockOf } from '@/components/goods/sale'
import { isOn, listOf } from '@/utils/values'

/*
 * The choice lives in the `checked` marks of the specification tree and nowhere else. The SKU and the state of each
 * value are computed from the marks, so what is shown is always what is bought.
 */

const isSame = (a: Id | undefined, b: Id | undefined) => String(a) === String(b)

const valueIn = (sku: GoodsSku | undefined, row: GoodsSpec) =>
  listOf(sku?.specs).find(({ specId }) => isSame(specId, row.id))?.specValueId

export const chosenValue = (row: GoodsSpec) => listOf(row.leaf).find(({ id }) => isSame(id, row.checked))

/** The SKUs that have all the marked values. */
const matching = (tree: GoodsSpec[], { skus }: GoodsSpu) =>
  listOf(skus).filter((sku) => tree.every((row) => !row.checked || isSame(valueIn(sku, row), row.checked)))

const withMark = (tree: GoodsSpec[], rowIndex: number, checked: Id) =>
  tree.map((row, index) => (index === rowIndex ? { ...row, checked } : row))

/** The server's tree, marked with the values of the given SKU, else of the first one that can be bought. */
export function initSpecData(
  tree: GoodsSpec[] | null | undefined,
  { skus }: GoodsSpu,
  skuId?: Id,
): GoodsSpec[] {
  const sku = listOf(skus).find(({ id }) => isSame(id, skuId)) ?? listOf(skus).find(isAvailable)
  return listOf(tree)
    .map((row) => ({ ...row, leaf: listOf(row.leaf) }))
    .filter((row) => row.leaf.length)
    .map((row) => ({ ...row, checked: chosenValue({ ...row, checked: valueIn(sku, row) })?.id ?? '' }))
}

/**
 * A freshly loaded tree with the marks of the one before it. A SKU that has been sold out stays chosen, so that nobody buys
 * another one unawares; if it is gone, the choice is open.
 */
export function keepMarks(tree: GoodsSpec[], before: GoodsSpec[], goods: GoodsSpu): GoodsSpec[] {
  if (!before.length) return tree
  const marked = tree.map((row) => {
    const checked = before.find(({ id }) => isSame(id, row.id))?.checked
    return { ...row, checked: chosenValue({ ...row, checked })?.id ?? '' }
  })
  return matching(marked, goods).length ? marked : tree.map((row) => ({ ...row, checked: '' }))
}

/**
 * The SKU that the marks name. Goods with several specifications have none while their tree is missing, unless nobody has
 * entered any.
 */
export function resolveSku(tree: GoodsSpec[], goods: GoodsSpu): GoodsSku | undefined {
  const [first, ...others] = listOf(goods.skus)
  const hasSpecs = others.length > 0 || listOf(first?.specs).length > 0
  if (!tree.length) return isOn(goods.specType) && hasSpecs ? undefined : first
  return tree.every((row) => row.checked) ? matching(tree, goods)[0] : undefined
}

/** A value is `disabled` when no SKU combines it with the other rows' marks. A sold-out one can still be looked at. */
export function valueState(tree: GoodsSpec[], goods: GoodsSpu, rowIndex: number, valueId: Id) {
  const skus = matching(withMark(tree, rowIndex, valueId), goods)
  if (!skus.length) return 'disabled'
  return skus.some(isAvailable) ? 'open' : 'sold-out'
}

/** The tree after a tap on a value. When one of the first two rows is still open, the tap fills it too. */
export function skuClick(tree: GoodsSpec[], goods: GoodsSpu, rowIndex: number, valueId: Id): GoodsSpec[] {
  if (valueState(tree, goods, rowIndex, valueId) === 'disabled') return tree
  const marked = withMark(tree, rowIndex, valueId)
  const open = [0, 1].filter((index) => marked[index] && !marked[index].checked)
  if (open.length === 1) {
    const [index] = open
    const first = marked[index].leaf.find(({ id }) => valueState(marked, goods, index, id) !== 'disabled')
    return withMark(marked, index, first?.id ?? '')
  }
  return isSame(tree[rowIndex].checked, valueId) ? withMark(tree, rowIndex, '') : marked
}

export const specInfoOf = (tree: GoodsSpec[]) =>
  tree.flatMap((row) => chosenValue(row)?.value ?? []).join(';')

/** The quantity within the limits of a newly chosen SKU, and what to tell the buyer about the change. */
export function correctQuantity(quantity: number, sku: GoodsSku): { quantity: number; message?: string } {
  const [least, stock] = [minBuyNumOf(sku), stockOf(sku)]
  if (!hasStock(sku)) return { quantity: 0 }
  if (quantity > stock) return { quantity: stock, message: '您好，购买不数量不能大于库存' }
  if (quantity < least) return { quantity: least, message: `您好，购买数量至少为${least}` }
  return { quantity }
}
