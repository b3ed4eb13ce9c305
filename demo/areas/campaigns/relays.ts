import type { GroupPurchaseHall, GroupPurchaseInfo, GroupRecord } from '@/api/campaigns'
import type { StoreTime } from '../../../src/utils/store-time'
import { pictured } from '../../design/entries'
import { describe } from '../../merchandise/description'
import type { Area } from '../../routes'
import type { State } from '../../state'
import { inDays, storeTime, timeText } from '../../state/basics'
import { RELAY_CART } from '../../state/carts'
import type { Member } from '../../state/members'
import type { RelayHall, RelayItem } from '../../state/relays'

const RUNNING = '7300'
const NEXT = '7301'
const ENDED = '7302'
const SECONDS_TO_BEGIN = 50

const RULES = `<p>邻里接龙由各楼层的店长挑选，统一送到提货点，省下的运费都在价格里。</p>
<ol><li>活动期间下单，商品按接龙价结算。</li><li>付款后在提货时间内到提货点，出示订单即可取货。</li><li>过期未取的订单自动取消，款项原路退回。</li></ol>`

/** A price of 0 units left is sold out. */
// prettier-ignore
const ITEMS: [id: string, skuId: string, price: number, limit: number, sold: number, isSuggest?: boolean][] = [
  ['7205', '503201', 29.9, 180, 326, true],
  ['7206', '503101', 45, 60, 88],
  ['7207', '503401', 49, 36, 0, true],
  ['7208', '500401', 29.9, 2, 12],
  ['7209', '502301', 25, 0, 50],
  ['7210', '502901', 218, 24, 9],
  ['7211', '502401', 59, 40, 17],
]

const PAST_ORDERS: [nickName: string, hoursAgo: number, spuName: string, quantity: number][] = [
  ['楼下的小林', 0.01, '赣南脐橙 新鲜现摘 5 斤', 2],
  ['满满妈', 0.4, '百花蜂蜜 玻璃瓶 500g', 1],
  ['老周', 5, '黄油曲奇 铁盒 400g', 3],
  ['西林路的风', 52, '明前龙井 礼盒装 250g', 1],
  ['阿宁', 24 * 9, '大豆蜡香薰蜡烛 雪松', 2],
]

const BUYERS = 3

/** Begins within a minute after it was first seen. */
function soon() {
  let begins: StoreTime | undefined
  return () => {
    begins ??= storeTime().add(SECONDS_TO_BEGIN, 'second')
    return { beginTime: timeText(begins), endTime: timeText(begins.add(1, 'day')) }
  }
}

function seedRelays({ carts, members, relays }: State) {
  const items = ITEMS.map(([id, skuId, price, limit, sold, isSuggest]): RelayItem => ({
    id,
    skuId,
    price,
    limit,
    sold,
    isSuggest,
  }))
  const hall = (id: string, hallName: string, hours: RelayHall['hours']): RelayHall => ({
    id,
    hallName,
    hours,
    pickupTime: `${inDays(3).slice(0, 10)} 16:00~20:00`,
    deliveryPlace: '青禾百货总店 B1 团购提货点',
    items,
  })
  const running = { beginTime: inDays(-1.25), endTime: inDays(0.8) }
  const ended = { beginTime: inDays(-9), endTime: inDays(-7) }
  relays.halls.push(
    hall(RUNNING, '西林路邻里接龙', () => running),
    hall(NEXT, '文三路邻里接龙', soon()),
    hall(ENDED, '年货接龙 第一场', () => ended),
  )
  // It has sold out since.
  carts.add(members.first, '502301', 1, { type: RELAY_CART, marketHallId: RUNNING, addPrice: 25 })
}

function statusOf({ hours }: RelayHall) {
  const { beginTime, endTime } = hours()
  const now = timeText()
  if (now < beginTime) return 0
  return now < endTime ? 1 : 2
}

/** Relay halls. Their carts are served with the ordinary one. */
const area: Area = (state) => {
  const { carts, catalogue, relays } = state
  seedRelays(state)

  function itemView(hall: RelayHall, item: RelayItem, user?: Member): GroupPurchaseInfo {
    const { goods, sku } = catalogue.sku(item.skuId)
    const kind = { type: RELAY_CART, marketHallId: hall.id }
    const line = user && carts.list(user, kind).find(({ skuId }) => skuId === item.skuId)
    const groupNum = relays.soldOf(hall, item)
    return {
      id: item.id,
      spuId: goods.id,
      skuId: sku.id,
      shopId: goods.shopId,
      name: goods.name,
      picUrl: goods.picUrls[0],
      groupPrice: item.price,
      limitNum: relays.leftOf(hall, item),
      isSuggest: Number(Boolean(item.isSuggest)),
      groupNum,
      headimgUrls: Array.from(
        { length: Math.min(groupNum, 16) },
        (_buyer, index) => `/pictures/buyers/${(index % BUYERS) + 1}.png`,
      ),
      goodsSpu: { ...goods, description: describe(goods, catalogue.goods).description },
      goodsSku: sku,
      shoppingCartQuantity: line?.quantity ?? 0,
      shoppingCartId: line?.id ?? null,
    }
  }

  return {
    'GET /mallapi/grouppurchasehall/nowlist': ({ query, user }): GroupPurchaseHall | null => {
      const hall = relays.halls.find(({ id }) => id === (query.id || RUNNING))
      if (!hall) return null
      return {
        id: hall.id,
        hallName: hall.hallName,
        status: statusOf(hall),
        ...hall.hours(),
        description: RULES,
        picUrl: pictured('relay/banner'),
        shareTitle: `${hall.hallName}，好货拼着买`,
        sharePic: pictured('relay/share'),
        view: 1862,
        joinHallNum: 417 + relays.orders.filter(({ hallId }) => hallId === hall.id).length,
        pickupTime: hall.pickupTime,
        deliveryPlace: hall.deliveryPlace,
        groupPurchaseInfos: hall.items.map((item) => itemView(hall, item, user)),
      }
    },

    'GET /mallapi/grouppurchasehall/groupRecords': ({ query }): GroupRecord[] => [
      ...relays.orders
        .filter(({ hallId }) => hallId === query.id)
        .map(({ member, order }) => ({
          nickName: member.nickName ?? '',
          imgUrl: member.headimgUrl ?? '',
          createTime: order.createTime,
          orderItems: order.listOrderItem,
        })),
      ...(query.id === RUNNING ? PAST_ORDERS : []).map(([nickName, hoursAgo, spuName, quantity], index) => ({
        nickName,
        imgUrl: `/pictures/buyers/${(index % BUYERS) + 1}.png`,
        createTime: inDays(-hoursAgo / 24),
        orderItems: [{ spuName, quantity }],
      })),
    ],
  }
}

export default area
