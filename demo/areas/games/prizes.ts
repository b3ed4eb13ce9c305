import { pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { inDays } from '../../state/basics'
import { atCounter, type Game, type PrizeKind } from '../../state/prizes'

const picture = (art: string) => pictured(`lottery/prize/${art}`)

/** Every kind of prize in every state, for the list of the wheel. */
function wheelPrizes(): (PrizeKind & { daysAgo: number })[] {
  const winter = { actId: '3101', prizeSource: '新年幸运大转盘' }
  const older = { actId: '3100', prizeSource: '冬日暖心转盘' }
  const coffee = { couponName: '总店咖啡兑换券', useType: '03', facevalue: 28 }
  const states: (PrizeKind & { daysAgo: number })[] = [
    {
      ...winter,
      id: '7202',
      prizeType: 1,
      skuId: '502401',
      prizeName: '丝绒哑光口红',
      prizeImg: picture('lipstick'),
      daysAgo: 0,
      waterPrize: { name: '丝绒哑光口红', url: picture('lipstick'), ...atCounter() },
    },
    {
      ...winter,
      prizeType: 3,
      prizeValue: '3171',
      prizeName: '满59减10优惠券',
      prizeImg: picture('admission-tickets'),
      status: '1',
      daysAgo: 1,
    },
    { ...winter, prizeType: 4, points: 50, prizeName: '50积分', prizeImg: picture('coin'), daysAgo: 1 },
    {
      ...older,
      prizeType: 2,
      relatedActivityId: '9',
      prizeName: '大转盘抽奖机会',
      prizeImg: picture('game-die'),
      daysAgo: 2,
    },
    {
      ...older,
      prizeType: 2,
      waterPrizeId: '3191',
      prizeName: '新年盲盒',
      prizeImg: picture('wrapped-gift'),
      source: '青禾乐园',
      daysAgo: 2,
      hidden: { name: '小熊公仔', url: picture('teddy-bear') },
    },
    {
      ...older,
      prizeType: 6,
      storeCoupon: coffee,
      prizeName: '总店咖啡兑换券',
      prizeImg: picture('hot-beverage'),
      daysAgo: 3,
    },
    {
      ...older,
      prizeType: 6,
      prizeName: '满百减二十停车券',
      prizeImg: picture('ticket'),
      jumpLink: '/pages/coupon/coupon-user-list/index?navTabCur=1',
      status: '1',
      writeOffStatus: '0',
      daysAgo: 4,
    },
    {
      ...older,
      prizeType: 7,
      faceValue: 50,
      prizeName: '50元礼品卡',
      prizeImg: picture('credit-card'),
      daysAgo: 4,
    },
    {
      ...older,
      prizeType: 6,
      prizeName: '停车2小时券',
      prizeImg: picture('automobile'),
      status: '1',
      writeOffStatus: '1',
      daysAgo: 6,
    },
  ]
  const history = Array.from({ length: 16 }, (_, index) => ({
    ...older,
    prizeType: 4 as const,
    prizeName: `${10 + 5 * (index % 4)}积分`,
    prizeImg: picture('coin'),
    status: '1',
    daysAgo: 7 + index,
  }))
  return [...states, ...history]
}

/** What the first member has won in all games, and what can be done with it. */
const prizesArea: Area = ({ members, prizes }) => {
  const seed = (game: Game, won: (PrizeKind & { daysAgo: number })[]) => {
    for (const { daysAgo, ...kind } of won.toReversed()) {
      prizes.win(members.first, game, { drawTime: inDays(-daysAgo).slice(0, 16), ...kind })
    }
  }
  seed(1, wheelPrizes())
  seed(3, [
    {
      prizeType: 4,
      prizeName: '30积分',
      prizeImg: picture('coin'),
      prizeSource: '东北话小游戏',
      status: '1',
      daysAgo: 3,
    },
  ])

  return {
    'GET /mallmarket/actuserprize/myPrize': ({ member, query }) =>
      pageOf(prizes.list(member(), query), query),
    'PUT /mallmarket/actuserprize/getPrize/:id': ({ member, params }) =>
      prizes.recordOf(prizes.claim(member(), params.id)),
    'GET /mallmarket/water/blindBox': ({ member, query }) => prizes.openBlindBox(member(), query.prizeId),
  }
}

export default prizesArea
