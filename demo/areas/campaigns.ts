import dayjs from 'dayjs'
import type { BargainInfo, SeckillHall, SeckillInfo } from '@/api/campaigns'
import { findGoods } from '../goods'
import type { Area } from '../routes'

const HALL = '801'

const sold = (id: string) => {
  const { name, picUrls, priceDown, skus } = findGoods(id)!
  return { name, picUrl: picUrls![0], goodsSku: skus[0], price: Number(priceDown) }
}

const flashSales = Object.entries({ 5002: 89, 5014: 299, 5030: 49.9, 5036: 359 }).map(
  ([id, seckillPrice]): SeckillInfo => {
    const { price, ...goods } = sold(id)
    return { ...goods, id: `8${id}`, seckillHallId: HALL, originalPrice: price, seckillPrice }
  },
)

const bargains = Object.entries({ 5020: 59, 5024: 29, 5016: 69 }).map(([id, bargainPrice]): BargainInfo => {
  const { price, ...goods } = sold(id)
  return { ...goods, id: `9${id}`, cutGoodsValue: price, bargainPrice }
})

/** A flash sale and a bargain hall that are always open. */
const campaigns: Area = () => ({
  'GET /mallapi/seckillhall/nowSpus': ({ query }) => flashSales.slice(0, Number(query.num)),

  'GET /mallapi/seckillhall/nowList': (): SeckillHall[] => [
    {
      id: HALL,
      categoryId: '1',
      hallDate: dayjs().format('YYYY-MM-DD'),
      hallTime: dayjs().format('H'),
      listSeckillInfo: flashSales,
    },
  ],

  'GET /mallapi/bargainhall/nowlist': () => ({ id: '901', bargainInfos: bargains }),
})

export default campaigns
