import { categoryOf } from '../../goods'
import type { State } from '../../state'
import { inDays } from '../../state/basics'
import type { GoodsDraft } from '../../state/goods'

const GOODS: GoodsDraft[] = [
  {
    id: '5201',
    shop: 'beauty',
    name: '晚樱淡香水 木质花香调',
    art: 'cherry-blossom',
    price: 329,
    was: 399,
    specs: '容量:30ml/50ml@140',
  },
  {
    id: '5202',
    shop: 'sport',
    name: '双翘滑板 七层枫木',
    art: 'skateboard',
    price: 239,
    specs: '板面:落日/海浪',
  },
  { id: '5203', shop: 'beauty', name: '新春限定 星辰眼影盘', art: 'artist-palette', price: 269 },
  { id: '5204', shop: 'sport', name: '防雾泳镜 大框高清', art: 'goggles', price: 79 },
  { id: '5208', shop: 'beauty', name: '夏日防晒喷雾 SPF50', art: 'sun', price: 89 },
  { id: '5209', shop: 'sport', name: '棒球帽 水洗棉', art: 'billed-cap', price: 69, specs: '颜色:藏青/米白' },
]

/** The first member's cart gets one line of every kind. */
export function seedCart({ catalogue, carts, coupons, members: { first } }: State) {
  for (const draft of GOODS) catalogue.add({ ...draft, fields: categoryOf(draft.shop) })
  coupons.addOffer({
    id: '721',
    name: '跨店满500减80',
    reduceAmount: 80,
    premiseAmount: 500,
    spuIds: ['5201', '5202'],
  })

  carts.add(first, '520801')
  catalogue.get('5208').shelf = '0'
  carts.add(first, '520902')
  catalogue.sku('520902').sku.enable = '0'

  carts.add(first, '520401', 3)
  catalogue.sku('520401').sku.stock = 2
  carts.add(first, '520201', 1, { addPrice: 269 })
  carts.add(first, '520301')
  Object.assign(catalogue.get('5203'), {
    presaleType: '1',
    presaleState: '即将开售',
    goodsSpuInfoVo: { presaleStartTime: `${inDays(3).slice(0, 10)} 10:00:00`, presaleEndTime: inDays(10) },
  })
  carts.add(first, '520101', 1, { addPrice: 359, buyNum: 2, minBuyPrice: 299 })

  carts.add(first, '506101')
  carts.add(first, '506201', 2)
}
