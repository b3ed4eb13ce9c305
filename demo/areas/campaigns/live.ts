import type { LiveRoom } from '@/api/campaigns'
import { goodsOf, pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { shops, type ShopKey } from '../../shops'
import { storeTime } from '../../state/basics'

const SHOPS = Object.keys(shops) as ShopKey[]
const TOPICS = ['新品首发', '年货专场', '会员日', '专柜探店', '清仓特卖', '搭配课堂', '礼物清单']

const rooms = Array.from({ length: 45 }, (_, index): LiveRoom => {
  const shop = SHOPS[index % SHOPS.length]
  const round = Math.floor(index / SHOPS.length)
  return {
    id: String(25600 + index),
    roomid: index + 1,
    name: `${shops[shop].name} ${TOPICS[(round + index) % TOPICS.length]}`,
    coverImg: pictured(`campaign/room/${shop}-${round % 3}`),
    liveStatus: index < 3 ? '101' : index < 8 ? '102' : '103',
    closeReplay: index % 5 ? '0' : '1',
    goods: goodsOf(shop)
      .slice(0, 5 - (index % 4))
      .map(({ picUrls }) => ({ coverImgUrl: picUrls[0] })),
  }
})

const broadcast = (daysAhead: number) => {
  const day = storeTime().add(daysAhead, 'day')
  return {
    date: day.format('YYYY-MM-DD'),
    urlLink: `https://live.qinghe.example/${day.format('MMDD')}`,
    dateName: [pictured(`campaign/day/${day.format('M-D')}`)],
  }
}

const live: Area = () => ({
  'GET /mallapi/liveInfo/page': ({ query }) =>
    pageOf(
      rooms.filter(({ name }) => name!.includes(query.name ?? '')),
      query,
    ),

  'GET /mallmarket/tiktokinfo/getOne': () => ({
    qrUrl: pictured('campaign/live-code'),
    liveConfig: JSON.stringify([-1, 0, 1].map(broadcast)),
  }),
})

export default live
