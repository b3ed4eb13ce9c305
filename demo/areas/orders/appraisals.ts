import type { Appraisal } from '@/api/orders'
import type { GoodsAppraisal } from '@/api/records/goods'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Endpoints } from '../../routes'
import type { State } from '../../state'
import { idsAfter, inDays, storeTime, timeText } from '../../state/basics'
import type { DemoGoods } from '../../state/goods'
import type { Member } from '../../state/members'
import { OrderStatus, type OrderItem } from '../../state/order-records'
import { awaitsAppraisal } from './views'

const THANKS = '感谢您的喜欢，期待在青禾再次见到您。'

const VOICES: [
  nickName: string,
  score: number,
  content: string,
  pictures?: number,
  reply?: string,
  later?: string,
][] = [
  [
    '晚风',
    5,
    '和专柜看到的一模一样，包装很用心，第二天就到了。',
    3,
    THANKS,
    '用了半个月，还是很满意，准备再买一份送朋友。',
  ],
  ['一颗橙子', 5, '回购第三次了，品质一直很稳定。', 2],
  ['山月', 5, '导购很耐心，帮我挑到了合适的。', 0, THANKS],
  ['', 5, ''],
  ['阿布', 5, '送给妈妈的生日礼物，她很喜欢。', 1],
  ['南枝', 5, '活动价很划算，还用了会员券。'],
  [
    '小满',
    4,
    '整体不错，物流再快一点就更好了。',
    0,
    '抱歉让您久等了，我们已向快递反馈。',
    '客服后来补了积分，服务很好。',
  ],
  ['栗子', 4, '实物颜色比图片略深一点，不过也好看。', 2],
  ['木棉', 4, '到店自提很方便，逛街顺路就取了。'],
  ['青柠', 4, '质感对得起价格。'],
  ['半夏', 3, '中规中矩，外盒有点压痕。', 1, '非常抱歉，可联系客服为您更换外盒。'],
  ['远山', 3, '还可以。'],
]

const MEMBER_LEVELS = ['102', '101', '103', '108']
const AVATARS = ['cat-face', 'rabbit-face', 'panda', 'fox']

/** The first goods has every voice, most other standing goods a few, and every sixth none. */
function voicesOf({ id }: DemoGoods) {
  const index = Number(id) - 5001
  if (index === 0) return VOICES
  return index > 0 && index < 39 && index % 6 !== 5 ? VOICES.slice(index % 3, 3 + (index % 5)) : []
}

export function createAppraisals({ catalogue, members, orders }: State): Endpoints {
  const all: GoodsAppraisal[] = []
  const nextId = idsAfter(940000)

  for (const goods of catalogue.goods) {
    voicesOf(goods).forEach(([nickName, goodsScore, content, pictures = 0, sellerReply, later], index) => {
      const daysAgo = 20 + 3.3 * index
      const appraisal = {
        id: nextId(),
        spuId: goods.id,
        nickName,
        headimgUrl: nickName && `/pictures/orders/avatars/${AVATARS[index % AVATARS.length]}.png`,
        memberLevel: MEMBER_LEVELS[index % MEMBER_LEVELS.length],
        specInfo: goods.skus[index % goods.skus.length].specInfo,
        createTime: inDays(-daysAgo),
        goodsScore,
        content,
        picUrls: goods.picUrls.slice(0, pictures),
        sellerReply,
        replyTime: sellerReply && inDays(0.6 - daysAgo),
      }
      const followUp = {
        id: nextId(),
        spuId: goods.id,
        createTime: inDays(15 - daysAgo),
        content: later,
        picUrls: goods.picUrls.slice(2),
      }
      all.push({ ...appraisal, listGoodsAppraises: later ? [followUp] : [] })
    })
  }

  function write(member: Member, item: OrderItem, fields: Partial<GoodsAppraisal>): GoodsAppraisal {
    const { nickName, headimgUrl } = members.profile(member)
    const { id, orderId, spuId, specInfo, picUrl, spuName } = item
    return {
      createTime: timeText(),
      ...fields,
      id: nextId(),
      userId: member.id,
      nickName,
      headimgUrl,
      orderId,
      orderItemId: id,
      spuId,
      specInfo,
      orderItem: { id, picUrl, spuName },
      listGoodsAppraises: [],
    }
  }

  for (const order of orders.of(members.first).filter(({ status }) => status === OrderStatus.Finished)) {
    order.listOrderItem.forEach((item, index) => {
      const createTime = timeText(storeTime(order.createTime).add(4, 'day'))
      const fields = index
        ? { goodsScore: 4, content: '一起买的，也不错。' }
        : {
            goodsScore: 5,
            content: '很喜欢，和描述的一样。',
            picUrls: [item.picUrl],
            sellerReply: THANKS,
            replyTime: createTime,
          }
      all.push(write(members.first, item, { ...fields, createTime }))
    })
  }

  /** Checks one entry of a post, and returns what files it. */
  function prepare(
    member: Member,
    { orderId, orderItemId, parentId, goodsScore, content, picUrls }: Appraisal,
  ) {
    const order = orders.get(member, orderId)
    const item = order.listOrderItem.find(({ id }) => id === orderItemId) ?? refuse('订单商品不存在')
    const appraisal = write(member, item, { goodsScore, content, picUrls })
    if (parentId) {
      const parent =
        all.find(({ id, userId }) => id === parentId && userId === member.id) ?? refuse('评价不存在')
      return () => parent.listGoodsAppraises!.push(appraisal)
    }
    if (!awaitsAppraisal(order)) refuse('该订单不能评价')
    return () => {
      all.unshift(appraisal)
      Object.assign(order, { appraisesStatus: '1', status: OrderStatus.Finished })
    }
  }

  const newestFirst = () => all.toSorted((a, b) => b.createTime!.localeCompare(a.createTime!))

  return {
    'GET /mallapi/goodsappraises/page': ({ query }) =>
      pageOf(
        newestFirst()
          .filter(({ spuId }) => spuId === query.spuId)
          .sort((a, b) => Number(b.goodsScore) - Number(a.goodsScore)),
        query,
      ),

    'GET /mallapi/goodsappraises/page/user': ({ member, query }) =>
      pageOf(
        newestFirst().filter(({ userId }) => userId === member().id),
        query,
      ),

    'POST /mallapi/goodsappraises': ({ member, body }) => {
      const entries = Object.values(body) as Appraisal[]
      if (!entries.length) refuse('评价内容不能为空')
      for (const file of entries.map((entry) => prepare(member(), entry))) file()
      return true
    },
  }
}
