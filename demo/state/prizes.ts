import type { UserPrize, WaterPrize } from '@/api/prizes'
import { refuse } from '../protocol'
import type { Accounts } from './accounts'
import { idsAfter, inDays, perMember, timeText } from './basics'
import type { Coupons } from './coupons'
import type { GiftCards } from './gift-cards'
import type { Member } from './members'
import { OrderStatus, type Order } from './order-records'
import type { CouponKind, StoreCoupons } from './store-coupons'

interface Books {
  coupons: Coupons
  storeCoupons: StoreCoupons
  giftCards: GiftCards
  points: Accounts
}

/** The games, by the codes of the prize list. */
export const GAMES = { 1: '大转盘', 2: '红包雨', 3: '东北话', 5: '拼图', 7: '券膨胀' } as const
export type Game = keyof typeof GAMES

/** What can be won, and what claiming it hands out. */
export interface PrizeKind extends Partial<Omit<UserPrize, 'prizeType'>> {
  /** 1 goods, 2 a draw or a blind box, 3 a mall coupon, 4 points, 6 a store coupon, 7 a gift card. */
  prizeType: 1 | 2 | 3 | 4 | 6 | 7
  prizeName: string
  /** Goods are ordered through checkout, for nothing. */
  skuId?: string
  points?: number
  storeCoupon?: CouponKind
  faceValue?: number
  /** What a blind box turns out to hold. */
  hidden?: WaterPrize
}

export interface WonPrize extends PrizeKind {
  id: string
  game: Game
  order?: Order
}

/** Where and when a prize is handed out. */
export const atCounter = () => ({
  prizeStartTime: inDays(-1).slice(0, 10),
  prizeEndTime: inDays(20).slice(0, 10),
  prizeTime: '10:00 - 21:30',
  prizePlace: '青禾百货总店 1F 会员服务台',
  prizePeople: '会员中心',
  prizePhone: '0571-88001000',
  detail: '请携带手机到服务台核对会员信息，逾期视为放弃。',
})

/** What the store keeps to itself. */
const OWN_FIELDS = ['game', 'order', 'skuId', 'points', 'storeCoupon', 'faceValue', 'hidden']

/** The prizes that each member has won in all games, newest first. */
export function createPrizes({ coupons, storeCoupons, giftCards, points }: Books) {
  const of = perMember<WonPrize[]>(() => [])
  const nextId = idsAfter(310000)

  /** Files a prize that is still to be claimed. */
  function win(member: Member, game: Game, kind: PrizeKind): WonPrize {
    const prize = { drawTime: timeText().slice(0, 16), ...kind, id: String(kind.id ?? nextId()), game }
    of(member).unshift(prize)
    return prize
  }

  const get = (member: Member, id: unknown) =>
    of(member).find((prize) => prize.id === String(id)) ?? refuse('奖品不存在')

  /** A cancelled order gives its prize back. */
  const isClaimed = ({ status, order }: WonPrize) =>
    status === '1' || (order !== undefined && order.status !== OrderStatus.Closed)

  function handOut(member: Member, prize: WonPrize) {
    if (prize.prizeType === 3) coupons.grant(member, prize.prizeValue)
    if (prize.prizeType === 4) points.add(member, prize.points ?? 0, prize.prizeSource ?? prize.prizeName)
    if (prize.prizeType === 7) giftCards.issue(member, prize.faceValue ?? 0)
    if (prize.prizeType === 6) {
      const { couponNo } = storeCoupons.issue(member, prize.storeCoupon ?? { couponName: prize.prizeName })
      Object.assign(prize, { couponNo, writeOffStatus: '0' })
    }
  }

  function claim(member: Member, id: unknown) {
    const prize = get(member, id)
    if (isClaimed(prize)) refuse('奖品已领取')
    if (prize.prizeType === 1) refuse('请填写收货地址后领取')
    handOut(member, prize)
    prize.status = '1'
    return prize
  }

  /** The prize as the app gets it. */
  function recordOf(prize: WonPrize): UserPrize {
    const fields = Object.entries(prize).filter(([name]) => !OWN_FIELDS.includes(name))
    return {
      ...(Object.fromEntries(fields) as unknown as UserPrize),
      prizeType: String(prize.prizeType),
      status: isClaimed(prize) ? '1' : '0',
      actTypeDesc: prize.actTypeDesc ?? GAMES[prize.game],
    }
  }

  return {
    of,
    get,
    win,
    claim,
    isClaimed,
    recordOf,

    /** For games that hand out at once what they pay. */
    pay: (member: Member, game: Game, kind: PrizeKind) => claim(member, win(member, game, kind).id),

    list: (member: Member, { actType, actId }: { actType?: string; actId?: string }) =>
      of(member)
        .filter((prize) => String(prize.game) === actType && (!actId || String(prize.actId) === actId))
        .map(recordOf),

    /** The SKU that a checkout sells for a goods prize. */
    skuOf(member: Member, id: unknown) {
      const prize = get(member, id)
      return prize.skuId && !isClaimed(prize) ? prize.skuId : refuse('奖品已领取')
    },

    ordered: (member: Member, id: unknown, order: Order) => void (get(member, id).order = order),

    openBlindBox(member: Member, waterPrizeId: unknown) {
      const prize = of(member).find(
        (each) => each.hidden && String(each.waterPrizeId) === String(waterPrizeId),
      )
      if (!prize || prize.blindBox) refuse('盲盒不存在或已打开')
      prize!.status = '1'
      return (prize!.blindBox = prize!.hidden)
    },
  }
}
