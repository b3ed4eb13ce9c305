import type { GoodsSpu } from '@/api/records/goods'
import { isSentFree, type DemoGoods } from '../state/goods'
import { brandOf } from './brands'

const SERVICE = [
  {
    name: '配送说明',
    content: '<p>每日 16:00 前付款的订单当天由专柜发出。同城订单可选当天送达，也可到店自提。</p>',
  },
  {
    name: '退换说明',
    content: '<p>签收后 7 天内，商品与包装完好即可申请退换。食品与贴身用品拆封后不支持无理由退货。</p>',
  },
]

export const ENSURES = [
  { id: '1', name: '专柜正品', detail: '由青禾百货专柜直接发货，支持到店验货' },
  { id: '2', name: '7 天无理由退货', detail: '签收后 7 天内，不影响二次销售即可退货' },
  { id: '3', name: '极速退款', detail: '未发货的订单申请后即时退款' },
  { id: '4', name: '免费礼品包装' },
]

/** What only the goods page shows of a goods item, unless its seed says otherwise. */
export function describe(goods: DemoGoods, all: DemoGoods[]): Partial<GoodsSpu> {
  const pictures = goods.picUrls.map(
    (url) => `<img src="${url}" width="800" height="800" loading="lazy" alt="" />`,
  )
  const choices = goods.specTree.map(({ value, leaf }) => [value, leaf.map((each) => each.value).join('、')])
  return {
    description:
      `<p>${goods.name}。${goods.sellPoint ?? `${goods.shopName}的专柜老师亲自挑选，与门店同款同质`}。</p>` +
      pictures.map((picture) => `<p>${picture}</p>`).join(''),
    showDiscount: 1,
    avatarUrl: [1, 2, 3].map((face) => `/pictures/buyers/${face}.png`),
    deliveryPlace: { place: '浙江杭州' },
    freightMsg: isSentFree(goods) ? '免运费' : '满 99 元包邮',
    serviceConfig: SERVICE,
    specificationVo: {
      brandInfo: {
        品牌: brandOf(goods, all).name,
        商品编号: `QH${goods.id}`,
        专柜: `${goods.shopName} ${goods.floor}`,
      },
      goodsParams: [
        { 基本信息: { 产地: '中国', ...(Object.fromEntries(choices) as Record<string, string>) } },
      ],
    },
  }
}
