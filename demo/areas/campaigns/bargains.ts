import type { BargainCut, BargainHall, BargainInfo, BargainUser } from '@/api/campaigns'
import { pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import type { State } from '../../state'
import type { Bargain, BargainItem } from '../../state/bargains'
import { inDays } from '../../state/basics'
import type { Member } from '../../state/members'

const HALL = '901'

const RULES = `<h3>怎么砍</h3>
<ol><li>选一件喜欢的商品，点击发起砍价。</li><li>把砍价分享给好友，每位好友可以帮您砍一刀。</li><li>砍到可以购买的价格，即可付款带走。</li></ol>
<h3>请留意</h3>
<ul><li>每次砍价 30 小时内有效，逾期作废。</li><li>同一件商品同时只能发起一次砍价。</li><li>商品数量有限，付款成功才算抢到。</li></ul>`

/** An item of the hall has the id of its goods behind a 9. */
const item = (goodsId: string, floor: number, fields: Partial<BargainItem> = {}): BargainItem => ({
  id: `9${goodsId}`,
  skuId: `${goodsId}01`,
  floor,
  floorBuy: '1',
  needPeopleNum: 3,
  launched: 26,
  limit: 40,
  ...fields,
})

const ITEMS = [
  item('5020', 59, { launched: 326, limit: 58 }),
  item('5024', 29, { floorBuy: '0', needPeopleNum: 5, launched: 218, limit: 32 }),
  item('5016', 69, { floorBuy: '3', cutPeopleNum: 1, needPeopleNum: 4, launched: 97, limit: 21 }),
  item('5027', 199, { needPeopleNum: 1, launched: 45, limit: 6 }),
  // The shop's home of 青禾美妆馆 has these too.
  item('5001', 60, { needPeopleNum: 4 }),
  item('5002', 77, { floorBuy: '0', needPeopleNum: 4 }),
  item('5003', 35, { needPeopleNum: 2 }),
  item('5004', 24, { needPeopleNum: 2 }),
]

const PAST = ['5009', '5011', '5019', '5021', '5022', '5028', '5031', '5034', '5035', '5037']

const FRIENDS = ['小满妈妈', '阿树', '云朵'].map((nickName, index) => ({
  userId: `friend ${index}`,
  nickName,
  headimgUrl: `/pictures/buyers/${index + 1}.png`,
}))

/** The first member has one that can be bought already, one that lacks a single cut, and a history. */
function seedBargains({ bargains, catalogue, members: { first } }: State) {
  bargains.items.push(...ITEMS)
  for (const [index, goodsId] of PAST.entries()) {
    const { salesPrice } = catalogue.sku(`${goodsId}01`).sku
    const past = item(goodsId, Math.round(salesPrice * 0.6), { isOver: true })
    bargains.items.push(past)
    const days = index - PAST.length - 1
    const bargain = bargains.record(first, past, { createTime: inDays(days) })
    const cuts = index === PAST.length - 1 ? FRIENDS : FRIENDS.slice(0, index % 3)
    for (const friend of cuts) bargains.cut(bargain, friend)
    bargain.wasBought = cuts === FRIENDS
    bargain.validEndTime = inDays(days + 1)
  }
  for (const [index, friends] of [2, 1].entries()) {
    const running = bargains.record(first, ITEMS[index])
    for (const friend of FRIENDS.slice(0, friends)) bargains.cut(running, friend)
  }
}

/** Bargains, with the cuts of friends. */
const area: Area = (state) => {
  const { bargains, catalogue } = state
  seedBargains(state)
  const endTime = inDays(2)

  function userView(bargain: Bargain, viewer?: Member): BargainUser {
    const { id, owner, cuts, validEndTime } = bargain
    return {
      id,
      userId: owner.id,
      headimgUrl: owner.headimgUrl,
      bargainId: bargain.item.id,
      bargainHallId: HALL,
      status: bargains.statusOf(bargain),
      isBuy: bargains.isOrdered(bargain) ? '1' : '0',
      havBargainAmount: bargains.cutOf(bargain),
      cutNum: cuts.length,
      needPeopleNum: bargain.item.needPeopleNum - cuts.length,
      validEndTime,
      bargainCut: cuts.find(({ userId }) => userId === viewer?.id) ?? null,
    }
  }

  function itemView(wanted: BargainItem, bargain?: Bargain, viewer?: Member): BargainInfo {
    const { goods, sku } = catalogue.sku(wanted.skuId)
    return {
      id: wanted.id,
      bargainHallId: HALL,
      name: goods.name,
      picUrl: goods.picUrls[0],
      bargainPrice: wanted.floor,
      cutGoodsValue: sku.marketPrice,
      goodsSku: sku,
      goodsSpu: goods,
      shopInfo: catalogue.shop(goods.shopId),
      launchNum: bargains.launchedOf(wanted),
      limitNum: wanted.limit,
      needPeopleNum: wanted.needPeopleNum,
      cutPeopleNum: wanted.cutPeopleNum,
      floorBuy: wanted.floorBuy,
      enable: '1',
      status: wanted.isOver ? '2' : '1',
      validEndTime: endTime,
      shareTitle: `${goods.name}，${wanted.floor} 元就能拿走`,
      bargainUser: bargain ? userView(bargain, viewer) : null,
    }
  }

  const listed = () => bargains.items.filter(({ isOver }) => !isOver)

  return {
    'GET /mallapi/bargainhall/nowlist': ({ user }): BargainHall => ({
      id: HALL,
      bargainHallId: HALL,
      hallName: '新年一起砍',
      picUrl: [pictured('bargain/hall')],
      bgColor: '#f30d0c',
      cutRuleBgColor: '#b3202a',
      endTime,
      description: RULES,
      bargainInfos: listed().map((wanted) => itemView(wanted, bargains.own(user, wanted), user)),
    }),

    'GET /mallapi/bargaininfo': ({ query, user }) => {
      const wanted = bargains.item(query.bargainId) ?? refuse('砍价商品不存在或已下架')
      return itemView(wanted, query.id ? bargains.get(query.id) : bargains.own(user, wanted), user)
    },

    'POST /mallapi/bargainuser': ({ member, body }) => userView(bargains.start(member(), body.bargainId)),

    'GET /mallapi/bargainuser/page': ({ member, query }) =>
      pageOf(
        bargains
          .of(member())
          .map((bargain): BargainUser => ({
            ...userView(bargain),
            bargainInfo: itemView(bargain.item),
          }))
          .filter(({ status }) => query.status === undefined || status === query.status),
        query,
      ),

    'GET /mallapi/bargainuser/:id': ({ params, user }) => userView(bargains.get(params.id), user),

    'GET /mallapi/bargaincut/page': ({ query }) => pageOf(bargains.get(query.bargainUserId).cuts, query),

    'POST /mallapi/bargaincut': ({ member, body }): BargainCut => {
      const bargain = bargains.get(body.bargainUserId)
      const { id, nickName, headimgUrl } = member()
      const made = bargains.cut(bargain, { userId: id, nickName, headimgUrl })
      const others = listed().filter((wanted) => wanted !== bargain.item && !bargains.own(member(), wanted))
      return { ...made, bargainInfos: others.map((wanted) => itemView(wanted)) }
    },
  }
}

export default area
