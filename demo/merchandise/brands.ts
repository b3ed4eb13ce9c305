import type { ShopKey } from '../shops'
import type { DemoGoods } from '../state/goods'

const NAMES: Record<ShopKey, string> = {
  beauty: '初绽 沐光 山茶纪 白露 澄肌 花间集 云裳 青黛 知颜 拾香 晨雾 素笺 月见',
  women: '素织 南栀 浅川 慢衣 棉时',
  sport: '北岸 疾风 峰野 跃动 逐浪',
  kids: '小满 芽芽 云朵熊 童禾',
  home: '山房 木语 陶然 一隅',
  food: '晨光 茶山记 果然 谷雨',
  tech: '声场 极目 微芒 方寸',
}

/** The brands that a shop carries. */
export const brandsOf = (shop: ShopKey) =>
  NAMES[shop]
    .split(' ')
    .map((name, index) => ({ id: `${shop}-${index}`, name, picUrl: `/pictures/brands/${shop}-${index}.png` }))

/** A shop's goods take its brands in turn. */
export function brandOf(goods: DemoGoods, all: DemoGoods[]) {
  const brands = brandsOf(goods.shop)
  return brands[all.filter(({ shop }) => shop === goods.shop).indexOf(goods) % brands.length]
}
