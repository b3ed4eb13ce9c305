import dayjs from 'dayjs'
import type { BargainInfo, SeckillHall, SeckillInfo } from '@/api/campaigns'
import { findGoods } from '../../goods'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'

const RUNNING = '801'
const NEXT = '802'
/** A hall opens every two minutes, so that its count-down can be watched to the end. */
const HALL_SECONDS = 120

const sold = (id: string) => {
  const { name, picUrls, priceDown, skus } = findGoods(id)!
  return { name, picUrl: picUrls![0], goodsSku: skus[0], price: Number(priceDown) }
}

const hallGoods = (seckillHallId: string, prices: Record<string, number>) =>
  Object.entries(prices).map(([id, seckillPrice]): SeckillInfo => {
    const { price, ...goods } = sold(id)
    return {
      ...goods,
      id: `8${id}`,
      seckillHallId,
      seckillHallInfoId: seckillHallId + id,
      originalPrice: price,
      seckillPrice,
    }
  })

const flashSales: Record<string, SeckillInfo[] | undefined> = {
  [RUNNING]: hallGoods(RUNNING, { 5002: 89, 5014: 299, 5030: 49.9, 5036: 359 }),
  [NEXT]: hallGoods(NEXT, { 5001: 69, 5008: 599, 5010: 199, 5016: 89, 5017: 229 }),
}

const bargains = Object.entries({ 5020: 59, 5024: 29, 5016: 69 }).map(([id, bargainPrice]): BargainInfo => {
  const { price, ...goods } = sold(id)
  return { ...goods, id: `9${id}`, cutGoodsValue: price, bargainPrice }
})

function hall(id: string): SeckillHall {
  const now = dayjs()
  return {
    id,
    categoryId: '1',
    hallDate: now.format('YYYY-MM-DD'),
    hallTime: now.format('H'),
    beginSecond: id === NEXT ? HALL_SECONDS - (now.unix() % HALL_SECONDS) : 0,
    remainSecond: now.endOf('hour').diff(now, 'second') + 1,
  }
}

/** A flash sale that runs until the full hour, one that is about to begin, and a bargain hall. */
const campaigns: Area = ({ members }) => ({
  'GET /mallapi/seckillhall/nowSpus': ({ query }) => flashSales[RUNNING]!.slice(0, Number(query.num)),

  /** Three goods or more bring up a dialog for members, which only the second one should get. */
  'GET /mallapi/seckillhall/nowList': ({ user }): SeckillHall[] => [
    {
      ...hall(RUNNING),
      listSeckillInfo: flashSales[RUNNING]!.slice(0, !user || user === members.second ? 4 : 2),
    },
  ],

  'GET /mallapi/seckillinfo/page': ({ query }) =>
    pageOf(
      (flashSales[query.seckillHallId] ?? []).map((item) => ({
        ...item,
        seckillHall: hall(query.seckillHallId),
      })),
      query,
    ),

  'GET /mallapi/bargainhall/nowlist': () => ({ id: '901', bargainInfos: bargains }),
})

export default campaigns
