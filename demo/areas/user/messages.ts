import type { ActivityMessage, InternalMessage } from '@/api/messages'
import { floorOf, pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import { looks } from '../../pictures/looks'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import type { ShopKey } from '../../shops'
import { inDays, perMember } from '../../state/basics'

const UNREAD = '0'
const DELETED = '2'

const activities = (type: string) => `/pages/message/typeList/index?type=${type}`

const KINDS: Omit<InternalMessage, 'id'>[] = [
  {
    type: 1,
    title: '订单已发货',
    notice: '您购买的商品已交给快递，预计明天送达，请保持电话畅通。',
    noticeUrl: pictured('goods/women/handbag/1'),
    clickPath: '/pages/order/order-detail/index?id=9311',
  },
  {
    type: 2,
    title: '新年礼遇季开始了',
    contentType: '1',
    imageUrl: pictured('banners/new-year-whole'),
    imageClickPath: '/pages/micro-page/index?id=2009',
    clickPath: activities('0'),
    jumpText: '查看全部活动优惠',
  },
  {
    type: 3,
    title: '签到积分已到账',
    notice: '连续签到奖励递增，第 7 天可得 50 积分。',
    clickPath: '/pages/signrecord/signrecord-list/index',
  },
  {
    type: 4,
    title: '完善资料得好礼',
    notice: '补全生日、性别和地址，最高可得 600 积分和一张代金券。',
    clickPath: '/pages/perfect/user-info/index',
    jumpText: '去完善',
  },
  {
    type: 4,
    title: '门店服务提醒',
    icorType: 1,
    icorUrl: pictured('fronts/home'),
    notice: '节日期间营业至 22:30，会员可免费礼盒包装。',
    clickPath: activities('1'),
  },
]

const offers = Object.entries(looks).map(([shop, { title, line }]) => ({
  msgType: '0',
  title,
  description: line,
  activityImgUrl: pictured(`banners/${shop}-whole`),
  activitySmallPageLink: floorOf(shop as ShopKey),
}))

const PUBLISHED: Omit<ActivityMessage, 'id'>[] = [
  ...offers,
  { msgType: '1', title: '节日营业时间调整', description: '12 月 24 日至 1 月 3 日，各门店营业至 22:30。' },
  ...offers.map((offer) => ({ ...offer, title: `${offer.title} 抢先看` })),
  { msgType: '', title: '同城配送照常', description: '节日期间 18:00 前下单，同城当天送达。' },
]

const agent = (id: string, nickName: string, art?: string) => ({
  id,
  nickName,
  avatar: art && pictured(`orders/avatars/${art}`),
})

/** The customer-service agents, by the shop's id. */
const AGENTS: Record<string, [nickName: string, art: string]> = {
  301: ['美妆顾问 小棠', 'tulip'],
  302: ['运动导购 阿跃', 'running-shoe'],
  303: ['搭配顾问 青羽', 'coat'],
  304: ['育儿顾问 果果', 'teddy-bear'],
  305: ['家居顾问 山竹', 'potted-plant'],
  306: ['食集管家 橙子', 'tangerine'],
  307: ['数码顾问 小声', 'headphone'],
  308: ['礼品卡专员 小礼', 'wrapped-gift'],
  309: ['茶生活顾问 兰溪', 'teapot'],
  310: ['文创店长 拾光', 'pencil'],
}

/** Each member's own messages, those that are published to all, and the customer-service agents. */
const area: Area = ({ members }) => {
  const inbox = perMember<InternalMessage[]>(() => [])
  for (let index = 0; index < 25; index++) {
    inbox(members.first).push({
      id: String(24001 + index),
      contentType: '0',
      status: index < 4 ? UNREAD : '1',
      createTime: inDays(-0.01 - index ** 2 * 0.03),
      ...KINDS[index % KINDS.length],
    })
  }
  inbox(members.second).push({ ...inbox(members.first)[0], id: '24051' })
  const published = PUBLISHED.map((message, index) => ({
    id: String(24101 + index),
    releaseTime: inDays(-0.02 - index * 1.5),
    ...message,
  }))

  return {
    'GET /mallapi/pushinternalmsg/getInternalMsg': ({ member }) => {
      const total = inbox(member()).filter(({ status }) => status === UNREAD).length
      return { isShow: Number(total > 0), total }
    },

    'GET /mallapi/pushinternalmsg/page': ({ member, query }) =>
      pageOf(
        inbox(member()).filter(
          ({ status, type }) => status !== DELETED && (!query.type || query.type === String(type)),
        ),
        query,
      ),

    'POST /mallapi/pushinternalmsg/update': ({ member, body }) => {
      const message = inbox(member()).find(({ id, status }) => id === body.id && status !== DELETED)
      ;(message ?? refuse('消息不存在')).status = String(body.status)
    },

    'GET /mallapi/msgactivitydiscount/page': ({ query }) =>
      pageOf(
        published.filter(({ msgType }) => msgType === query.msgType),
        query,
      ),

    'GET /mallapi/customerservice/list/:shopId': ({ params }) =>
      AGENTS[params.shopId]
        ? [agent(`24${params.shopId}`, ...AGENTS[params.shopId]), agent('2412', '售后专员 阿黎')]
        : [],

    'GET /mallapi/customerservice/platformList': () => [
      agent('2401', '青禾客服 禾苗', 'seedling'),
      agent('2402', '会员管家 小枫', 'maple-leaf'),
    ],
  }
}

export default area
