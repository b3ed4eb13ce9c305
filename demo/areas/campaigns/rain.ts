import type { RainPop } from '@/api/pop-ups'
import type { UserPrize } from '@/api/prizes'
import type { RainInfo, RainResult } from '@/api/rain'
import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { idsAfter, perMember } from '../../state/basics'
import type { Member } from '../../state/members'

const RAIN = {
  id: '2551',
  name: '新年红包雨',
  gameDurationSeconds: 10,
  guaranteedPrizeType: 1,
  guaranteedPrizeMin: 1,
  guaranteedPrizeMax: 8,
} satisfies RainInfo

const GAMES = 2
const PACKETS = 54
const COUPON = { id: '752', name: '红包雨满99减20' }
/** Several packets hold the coupon, but a game wins it once. */
const FALLING = ['1', '2', '3', '4', '5', '6'].map((prizeDistributionId) => ({
  name: '20元券',
  prizeDistributionId,
}))

/** The rain pops up for whoever has games left, so only the second member has any. */
const rain: Area = ({ coupons, members, points }) => {
  coupons.addOffer({ ...COUPON, reduceAmount: 20, premiseAmount: 99, isShow: '0' })
  const player = perMember(() => ({ games: 0, prizes: [] as UserPrize[] }))
  player(members.second).games = GAMES
  const nextId = idsAfter(255100)

  function winCoupon(member: Member): UserPrize {
    coupons.grant(member, COUPON.id)
    return {
      id: nextId(),
      prizeType: 3,
      prizeName: COUPON.name,
      prizeValue: COUPON.id,
      prizeImg: '/pictures/campaign/prize/admission-tickets.png',
    }
  }

  function winPoints(member: Member, amount: number): UserPrize {
    points.add(member, amount, RAIN.name)
    return {
      id: nextId(),
      prizeType: 4,
      prizeName: `${amount}积分`,
      prizeImg: '/pictures/campaign/prize/coin.png',
    }
  }

  return {
    'GET /mallmarket/redpacketrain/game/pop': ({ user }): RainPop => {
      const games = user ? player(user).games : 0
      return { isPop: games > 0, dayDrawNum: games, drawPeopleNum: 3268, redPacketRainInfo: user && RAIN }
    },

    'GET /mallmarket/redpacketrain/game/lotteries': ({ member }) =>
      player(member()).games > 0 ? FALLING : refuse('今日次数已用完'),

    'POST /mallmarket/redpacketrain/game/finish': ({ member, body }): RainResult => {
      const mine = player(member())
      const point = Number(body.point)
      if (mine.games < 1) refuse('今日次数已用完')
      if (!(point >= 0 && point <= PACKETS * RAIN.guaranteedPrizeMax)) refuse('积分有误')
      const hasCoupon = FALLING.some(({ prizeDistributionId }) =>
        [body.prizeDistributionIds].flat().includes(prizeDistributionId),
      )
      const winUserPrizes = [
        ...(hasCoupon ? [winCoupon(member())] : []),
        ...(point ? [winPoints(member(), point)] : []),
      ]
      mine.prizes.unshift(...winUserPrizes)
      return {
        winUserPrizes,
        remainChance: --mine.games,
        actId: RAIN.id,
        pageDeviseUrl: '/pages/micro-page/index?id=2503',
      }
    },

    'GET /mallmarket/actuserprize/myPrize?actType=2': ({ member, query }) =>
      pageOf(player(member()).prizes, query),
  }
}

export default rain
