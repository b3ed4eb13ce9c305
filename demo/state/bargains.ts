import { refuse } from '../protocol'
import { idsAfter, spread, storeTime, sum, timeText, yuan } from './basics'
import type { Catalogue } from './catalogue'
import type { Member } from './members'
import { OrderStatus, type Order } from './order-records'

export interface BargainItem {
  id: string
  skuId: string
  /** The price after the last cut. */
  floor: number
  /** "0": can be bought at any price; "1": at the lowest one only; "3": after so many cuts. */
  floorBuy: '0' | '1' | '3'
  cutPeopleNum?: number
  /** Friends that it takes to the lowest price. */
  needPeopleNum: number
  /** Bargains that were started before the store opened. */
  launched: number
  limit: number
  /** The bargain belongs to an earlier hall. */
  isOver?: boolean
}

interface Cut {
  id: string
  userId: string
  nickName?: string
  headimgUrl?: string
  cutPrice: number
  createTime: string
}

export interface Bargain {
  id: string
  owner: Member
  item: BargainItem
  createTime: string
  validEndTime: string
  /** Newest first. */
  cuts: Cut[]
  order?: Order
  /** Ordered before the store opened. */
  wasBought?: boolean
}

const HOURS_TO_CUT = 30
/** Each cut takes a smaller share than the one before. */
const FIRST_WEIGHT = 1.6

/** The open hall, its items, and what members and their friends have made of them. */
export function createBargains(catalogue: Catalogue) {
  const items: BargainItem[] = []
  const bargains: Bargain[] = []
  const nextId = idsAfter(640000)
  const nextCutId = idsAfter(650000)

  const item = (id: unknown) => items.find((each) => each.id === String(id))
  const rangeOf = ({ skuId, floor }: BargainItem) => yuan(catalogue.sku(skuId).sku.salesPrice - floor)
  const cutOf = ({ cuts }: Bargain) => sum(cuts, ({ cutPrice }) => cutPrice)
  const isOrdered = ({ order, wasBought = false }: Bargain) =>
    wasBought || (order !== undefined && order.status !== OrderStatus.Closed)

  function statusOf(bargain: Bargain): '0' | '1' | '2' {
    if (cutOf(bargain) >= rangeOf(bargain.item)) return '1'
    return bargain.validEndTime <= timeText() ? '2' : '0'
  }

  const get = (id: unknown) => bargains.find((each) => each.id === String(id)) ?? refuse('该砍价不存在')
  const of = (member: Member) => bargains.filter(({ owner }) => owner.id === member.id)
  /** The member's latest bargain on an item. */
  const own = (member: Member | undefined, wanted: BargainItem) =>
    member && of(member).find((bargain) => bargain.item === wanted)

  /** Files a bargain, also a past one for a seed. */
  function record(member: Member, wanted: BargainItem, fields: Partial<Bargain> = {}) {
    const bargain: Bargain = {
      id: nextId(),
      owner: member,
      item: wanted,
      createTime: timeText(),
      validEndTime: timeText(storeTime().add(HOURS_TO_CUT, 'hour')),
      cuts: [],
      ...fields,
    }
    bargains.unshift(bargain)
    return bargain
  }

  function start(member: Member, itemId: unknown) {
    const wanted = item(itemId) ?? refuse('砍价商品不存在或已下架')
    if (wanted.isOver) refuse('该砍价活动已结束')
    const earlier = own(member, wanted)
    if (earlier && statusOf(earlier) !== '2') refuse('您已发起过该商品的砍价')
    return record(member, wanted)
  }

  function cut(bargain: Bargain, friend: Pick<Cut, 'userId' | 'nickName' | 'headimgUrl'>) {
    if (bargain.owner.id === friend.userId) refuse('不能帮自己砍价')
    if (bargain.cuts.some(({ userId }) => userId === friend.userId)) refuse('您已经帮他砍过了')
    if (statusOf(bargain) !== '0' || isOrdered(bargain)) refuse('该砍价活动已结束')
    const weights = Array.from({ length: bargain.item.needPeopleNum }, (_friend, index) =>
      index ? 1 : FIRST_WEIGHT,
    )
    const cutPrice = spread(rangeOf(bargain.item), weights)[bargain.cuts.length]
    const made: Cut = { id: nextCutId(), ...friend, cutPrice, createTime: timeText() }
    bargain.cuts.unshift(made)
    return made
  }

  return {
    items,
    item,
    rangeOf,
    cutOf,
    statusOf,
    isOrdered,
    get,
    of,
    own,
    record,
    start,
    cut,
    launchedOf: (wanted: BargainItem) =>
      wanted.launched + bargains.filter((bargain) => bargain.item === wanted).length,

    /** What a checkout may sell the member now. */
    offer(member: Member, itemId: unknown) {
      const wanted = item(itemId) ?? refuse('砍价商品不存在或已下架')
      const bargain = own(member, wanted) ?? refuse('请先发起砍价')
      if (isOrdered(bargain)) refuse('该商品您已下单，请去订单里查看')
      const status = statusOf(bargain)
      const isAllowed =
        status === '1' ||
        (status === '0' &&
          (wanted.floorBuy === '0' ||
            (wanted.floorBuy === '3' && bargain.cuts.length >= (wanted.cutPeopleNum ?? 0))))
      if (!isAllowed) refuse(status === '2' ? '该砍价已过期' : '还没有砍到可以购买的价格')
      const { salesPrice } = catalogue.sku(wanted.skuId).sku
      return { skuId: wanted.skuId, price: yuan(salesPrice - cutOf(bargain)) }
    },

    ordered(member: Member, itemId: unknown, order: Order) {
      own(member, item(itemId)!)!.order = order
    },
  }
}

export type Bargains = ReturnType<typeof createBargains>
