import type { RainPop } from '@/api/pop-ups'
import type { RainInfo, RainResult } from '@/api/rain'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'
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

/** The rain pops up whenever a member has games left, so only the second member has any. */
const rain: Area = ({ coupons, members, prizes }) => {
  coupons.addOffer({ ...COUPON, reduceAmount: 20, premiseAmount: 99, isShow: '0' })
  const games = perMember(() => ({ left: 0 }))
  games(members.second).left = GAMES
  const won = { actId: RAIN.id, prizeSource: RAIN.name }

  const winCoupon = (member: Member) =>
    prizes.pay(member, 2, {
      ...won,
      prizeType: 3,
      prizeName: COUPON.name,
      prizeValue: COUPON.id,
      prizeImg: '/pictures/campaign/prize/admission-tickets.png',
    })

  const winPoints = (member: Member, points: number) =>
    prizes.pay(member, 2, {
      ...won,
      prizeType: 4,
      points,
      prizeName: `${points}积分`,
      prizeImg: '/pictures/campaign/prize/coin.png',
    })

  return {
    'GET /mallmarket/redpacketrain/game/pop': ({ user }): RainPop => {
      const left = user ? games(user).left : 0
      return { isPop: left > 0, dayDrawNum: left, drawPeopleNum: 3268, redPacketRainInfo: user && RAIN }
    },

    'GET /mallmarket/redpacketrain/game/lotteries': ({ member }) =>
      games(member()).left > 0 ? FALLING : refuse('今日次数已用完'),

    'POST /mallmarket/redpacketrain/game/finish': ({ member, body }): RainResult => {
      const mine = games(member())
      const point = Number(body.point)
      if (mine.left < 1) refuse('今日次数已用完')
      if (!(point >= 0 && point <= PACKETS * RAIN.guaranteedPrizeMax)) refuse('积分有误')
      const hasCoupon = FALLING.some(({ prizeDistributionId }) =>
        [body.prizeDistributionIds].flat().includes(prizeDistributionId),
      )
      const winUserPrizes = [
        ...(hasCoupon ? [winCoupon(member())] : []),
        ...(point ? [winPoints(member(), point)] : []),
      ].map(prizes.recordOf)
      return {
        winUserPrizes,
        remainChance: --mine.left,
        actId: RAIN.id,
        pageDeviseUrl: '/pages/micro-page/index?id=2503',
      }
    },
  }
}

export default rain
