import type {
  Activity,
  DrawnPrize,
  Helper,
  HelpRequest,
  Invitation,
  LotteryInfo,
  UserDraw,
} from '@/api/activities'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember, storeTime, sum, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import type { PrizeKind, WonPrize } from '../../state/prizes'

/** A prize of a lottery. A slot without a kind wins nothing. */
interface Slot {
  art: string
  name: string
  kind?: Omit<PrizeKind, 'prizeName'>
  /** The lottery's own code, where it differs from the prize list's. */
  objType?: number
  /** The money that a red packet of points is worth. */
  worth?: number
}

const SLOTS = {
  lipstick: { art: 'lipstick', name: '哑光口红', kind: { prizeType: 1, skuId: '500101' } },
  mallCoupon: { art: 'admission-tickets', name: '10元券', kind: { prizeType: 3, prizeValue: '3171' } },
  points: { art: 'coin', name: '50积分', kind: { prizeType: 4, points: 50 } },
  bag: { art: 'handbag', name: '托特包', kind: { prizeType: 1, skuId: '500801' } },
  nothing: { art: 'four-leaf-clover', name: '谢谢参与' },
  coffee: {
    art: 'hot-beverage',
    name: '咖啡券',
    kind: { prizeType: 6, storeCoupon: { couponName: '总店咖啡兑换券', useType: '03', facevalue: 28 } },
  },
  packet: {
    art: 'red-envelope',
    name: '积分红包',
    kind: { prizeType: 4, points: 660 },
    objType: 7,
    worth: 6.6,
  },
  lotion: { art: 'lotion-bottle', name: '精华液', kind: { prizeType: 1, skuId: '500201' } },
} satisfies Record<string, Slot>
type SlotName = keyof typeof SLOTS

interface Lottery {
  model: 'wheel' | 'nine-grid'
  info: LotteryInfo
  slots: SlotName[]
  /** What each member's draws bring, over and over. */
  brings: SlotName[]
  draws: number
  /** Points for each draw. */
  costs?: number
  /** Friends can help this prize. */
  helped?: SlotName
}

const day = (ahead: number) => storeTime().add(ahead, 'day').format('YYYY-MM-DD 00:00:00')
const RUNNING = { status: 2, startTime: day(-6), endTime: day(8) }
const WHEEL: SlotName[] = ['lipstick', 'mallCoupon', 'points', 'bag', 'nothing', 'coffee', 'packet', 'lotion']
const GRID: SlotName[] = ['packet', 'bag', 'lipstick', 'points', 'mallCoupon', 'nothing', 'coffee', 'lotion']

const rules = (...lines: string[]) => lines.map((line, index) => `${index + 1}. ${line}`)
const WHEEL_RULES = rules(
  '活动期间，每位会员每天有 3 次抽奖机会，每次消耗 20 积分。',
  '优惠券与积分在中奖后点“领取”即可到账，实物奖品请在“我的奖品”里填写收货地址。',
  '奖品数量有限，先到先得；如有作弊行为，青禾百货有权取消中奖资格。',
).join('\\n')
const GRID_RULES = rules(
  '活动期间，每位会员有 5 次抽奖机会，不消耗积分。',
  '抽中<b>托特包</b>后邀请好友助力，每位好友助力都能得到一个红包。',
  '每位好友只能为同一份奖品助力一次。',
)
  .map((line) => `<p>${line}</p>`)
  .join('')

const lotteries: Record<string, Lottery> = {
  9: {
    model: 'wheel',
    info: {
      ...RUNNING,
      name: '新春好礼大转盘',
      goToUrl: '/pages/micro-page/index?id=2001',
      shareImg: pictured('banners/beauty'),
      detail: WHEEL_RULES,
    },
    slots: WHEEL,
    brings: ['coffee', 'mallCoupon', 'points'],
    draws: 3,
  },
  3101: {
    model: 'wheel',
    info: { ...RUNNING, name: '新年幸运大转盘', bgImg: pictured('lottery/party'), detail: WHEEL_RULES },
    slots: WHEEL,
    brings: ['mallCoupon', 'packet', 'nothing', 'coffee', 'bag'],
    draws: 3,
    costs: 20,
  },
  3102: {
    model: 'nine-grid',
    info: {
      ...RUNNING,
      name: '冬夜幸运九宫格',
      bgImg: pictured('lottery/night'),
      bgColor: '#352a86',
      topImg: pictured('lottery/nine-grid'),
      detail: GRID_RULES,
    },
    slots: GRID,
    brings: ['points', 'bag', 'mallCoupon', 'nothing', 'coffee'],
    draws: 5,
    helped: 'bag',
  },
  3105: {
    model: 'wheel',
    info: { ...RUNNING, name: '东北话答题转盘', bgImg: pictured('lottery/party'), detail: WHEEL_RULES },
    slots: WHEEL,
    brings: ['coffee', 'points', 'mallCoupon'],
    draws: 3,
  },
  3103: {
    model: 'wheel',
    info: {
      name: '元宵灯会大转盘',
      bgImg: pictured('lottery/party'),
      status: 1,
      startTime: day(20),
      endTime: day(27),
      detail: WHEEL_RULES,
    },
    slots: WHEEL,
    brings: [],
    draws: 0,
  },
  3104: {
    model: 'nine-grid',
    info: {
      name: '双十一幸运九宫格',
      bgImg: pictured('lottery/night'),
      bgColor: '#352a86',
      topImg: pictured('lottery/nine-grid'),
      status: 3,
      startTime: day(-50),
      endTime: day(-44),
      detail: GRID_RULES,
    },
    slots: GRID,
    brings: [],
    draws: 0,
  },
}

const WINNERS = [
  ['13900004410', '50积分'],
  ['18600000915', '哑光口红'],
  ['13800002607', '10元券'],
  ['15000003382', '托特包'],
  ['13600007718', '咖啡券'],
  ['17700001256', '积分红包'],
]

const HELP_WORTH = 2.2
const find = (id: unknown) => lotteries[String(id)] ?? refuse('活动不存在')
const slotPicture = ({ art }: Slot) => pictured(`lottery/prize/${art}`)
const objTypeOf = (slot: Slot) => slot.objType ?? slot.kind?.prizeType ?? 5

/** Wheels and nine-grids, with friends who help a prize. Every member draws the same prizes in the same order. */
const lotteryArea: Area = ({ coupons, members, points, prizes, wallet }) => {
  coupons.addOffer({ id: '3171', name: '大转盘10元券', reduceAmount: 10, premiseAmount: 59, isShow: '0' })

  const drawn = perMember(() => new Map<string, number>())
  const drawsOf = (member: Member, id: string) => drawn(member).get(id) ?? 0
  const left = (member: Member, id: string) => find(id).draws - drawsOf(member, id)

  /** The helps that each prize got, by its id. */
  const helps = new Map<string, (Helper & { by: string })[]>()
  /** Goods whose winner has seen them; they are claimed when they are ordered. */
  const accepted = new Set<string>()

  const slotOf = (prize: WonPrize): Slot | undefined =>
    Object.values(SLOTS as Record<string, Slot>).find(({ name }) => name === prize.prizeName)

  const helpOf = (prize: WonPrize) => {
    const helped = lotteries[String(prize.actId)]?.helped
    const users = (helps.get(prize.id) ?? []).map(({ by: _by, ...help }) => help)
    return {
      isCanHelp: Number(Boolean(helped) && SLOTS[helped!].name === prize.prizeName),
      helpUsers: users,
      redPackPrice: sum(users, ({ amount }) => Number(amount)).toFixed(2),
    }
  }

  const isReceived = (prize: WonPrize) => prizes.isClaimed(prize) || accepted.has(prize.id)

  function drawnPrize(prize: WonPrize): DrawnPrize {
    const slot = slotOf(prize)
    return {
      id: prize.id,
      prizeName: prize.prizeName,
      url: prize.prizeImg,
      objType: slot ? objTypeOf(slot) : prize.prizeType,
      objValue: prize.prizeValue,
      couponNo: prize.couponNo,
      status: Number(isReceived(prize)),
      realValue: slot?.worth && prize.points,
      redPacketAmount: slot?.worth?.toFixed(2),
      actInfoHelpVO: helpOf(prize),
    }
  }

  const wonIn = (member: Member, actId: string) =>
    prizes.of(member).filter((prize) => prize.game === 1 && String(prize.actId) === actId)

  function ownerOf(id: unknown) {
    const winner = members.all.find((member) => prizes.of(member).some((prize) => prize.id === String(id)))
    return winner ? { winner, prize: prizes.get(winner, id) } : refuse('助力已失效')
  }

  return {
    'GET /mallmarket/actmarket/actandprize': ({ query }): Activity => {
      const { info, slots, costs } = find(query.id)
      return {
        actInfo: { id: query.id, ...info, attendLimit: costs ? JSON.stringify({ sale: costs }) : undefined },
        prizeList: slots.map((name) => {
          const slot: Slot = SLOTS[name]
          return { prizeName: slot.name, url: slotPicture(slot), objType: objTypeOf(slot) }
        }),
      }
    },

    // The app asks for every web page of the shop's own that is shared.
    'GET /mallmarket/actmarket/share': ({ query }) =>
      String(query.actId) in lotteries ? '分享成功，多得一次抽奖机会' : null,

    'POST /mallmarket/actuser': ({ member, body }) => ({ num: left(member(), String(body.actId)) }),

    'GET /mallmarket/actmarket/carousel': () => WINNERS.map(([phone, prizeName]) => ({ phone, prizeName })),

    'GET /mallmarket/actmarket/:id': ({ member, params: { id } }): DrawnPrize => {
      const { info, slots, brings, costs = 0 } = find(id)
      if (info.status !== 2) refuse('活动未开始或已结束')
      if (left(member(), id) < 1) refuse('抽奖次数已用完')
      points.spend(member(), costs, '抽奖')
      const count = drawsOf(member(), id)
      drawn(member()).set(id, count + 1)

      const name = brings[count % brings.length]
      const slot: Slot = SLOTS[name]
      const sort = slots.indexOf(name)
      const url = slotPicture(slot)
      if (!slot.kind) return { sort, prizeName: slot.name, url, objType: 5 }
      const kind = { ...slot.kind, prizeName: slot.name, prizeImg: url, actId: id, prizeSource: info.name }
      return { sort, ...drawnPrize(prizes.win(member(), 1, kind)) }
    },

    'GET /mallmarket/actmarket/userprizes': ({ member, query }): UserDraw[] =>
      wonIn(member(), query.actId).map((prize) => ({
        id: prize.id,
        status: Number(isReceived(prize)),
        drawObjType: prize.prizeType,
        drawObjValue: prize.prizeValue,
        couponNo: prize.couponNo,
        prizeName: prize.prizeName,
        createTime: prize.drawTime,
      })),

    'GET /mallmarket/actmarket/receive': ({ member, query: { id } }) => {
      const prize = prizes.get(member(), id)
      if (isReceived(prize)) refuse('奖品已领取')
      if (prize.prizeType === 1) accepted.add(prize.id)
      else prizes.claim(member(), id)
      return true
    },

    'GET /mallmarket/actmarket/invite': ({ member, query: { actId } }): Invitation => {
      const prize = wonIn(member(), actId).find((each) => helpOf(each).isCanHelp)
      if (!prize) return { isCanInvite: Number(Boolean(find(actId).helped)) }
      const record = drawnPrize(prize)
      return { ...record, isCanInvite: 1, userPrizeId: prize.id, helpVo: record.actInfoHelpVO }
    },

    'GET /mallmarket/acthelpuser/info': ({ member, query: { userPrizeId } }): HelpRequest => {
      const { winner, prize } = ownerOf(userPrizeId)
      const { info, model } = find(prize.actId)
      const hasHelped = helps.get(prize.id)?.some(({ by }) => by === member().id)
      return {
        headImgUrl: winner.headimgUrl,
        nickName: winner.nickName,
        actName: info.name,
        actRule: GRID_RULES,
        status: winner === member() ? 3 : hasHelped ? 2 : 1,
        modelType: model === 'wheel' ? '2' : '1',
        actId: prize.actId,
      }
    },

    'GET /mallmarket/acthelpuser/help': ({ member, query: { userPrizeId } }) => {
      const { winner, prize } = ownerOf(userPrizeId)
      const given = helps.get(prize.id) ?? []
      if (winner === member()) refuse('不能为自己助力哦')
      if (!helpOf(prize).isCanHelp || given.some(({ by }) => by === member().id)) refuse('您已助力过了')
      const help = {
        by: member().id,
        helpUserName: member().nickName,
        amount: HELP_WORTH.toFixed(2),
        createTime: timeText(),
      }
      helps.set(prize.id, [help, ...given])
      wallet.add(winner, HELP_WORTH, '好友助力红包')
      return true
    },
  }
}

export default lotteryArea
