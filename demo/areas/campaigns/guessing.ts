import dayjs from 'dayjs'
import type { CompetitionMatch, GoldGame, GoldGuessOption } from '@/api/activities'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'
import type { Member } from '../../state/members'

const day = (ahead: number, format = 'YYYY-MM-DD') => dayjs().add(ahead, 'day').format(format)

const prizes = (names: Record<string, string>) =>
  Object.entries(names).map(([art, prizeName]) => ({ prizeName, url: pictured(`campaign/prize/${art}`) }))

const team = (name: string, art: string) => ({ name, img: pictured(`campaign/prize/${art}`) })

/** By their day, counted from today. */
const MATCHES = [
  { ahead: -1, teamA: team('英格兰', 'lion'), teamB: team('荷兰', 'tulip') },
  { ahead: 0, teamA: team('西班牙', 'ox'), teamB: team('法国', 'rooster') },
  { ahead: 1, teamA: team('德国', 'eagle'), teamB: team('葡萄牙', 'sailboat') },
].map((match, index) => ({ ...match, id: String(2571 + index) }))

const RANGES: GoldGuessOption[] = [
  { type: '0', min: 0, max: 2 },
  { type: '0', min: 3, max: 5 },
  { type: '0', min: 6, max: 8 },
  { type: '1', max: 8 },
]

const guessing: Area = () => {
  const guessedMatches = perMember(() => new Set<string>())
  const goldGuesses = perMember(() => new Map<string, GoldGuessOption>())
  const goldGameId = () => day(0, 'YYYYMMDD')

  const matchesFor = (user?: Member) =>
    MATCHES.map(({ ahead, ...match }): CompetitionMatch => ({
      ...match,
      name: `${match.teamA.name}VS${match.teamB.name}`,
      guessEndTime: `${day(ahead, 'M月D日')} 23:59`,
      matchEndTime: `${day(ahead + 1, 'M月D日')} 05:00`,
      isGuess: Number(ahead >= 0 && !(user && guessedMatches(user).has(match.id))),
    }))

  return {
    'GET /mallmarket/actprize/match': () =>
      prizes({
        ticket: '决赛门票',
        't-shirt': '国家队球衣',
        'soccer-ball': '比赛用球',
        'admission-tickets': '品牌优惠券',
        coin: '500积分',
      }),

    'GET /mallmarket/match/game': ({ user }) => {
      const [past, matchInfo, next] = matchesFor(user)
      return { historyMatchs: [past], matchInfo, followMatchs: [next] }
    },

    'POST /mallmarket/match/betting': ({ member, body }) => {
      if (!matchesFor(member()).find(({ id }) => id === body.matchId)?.isGuess) refuse('本场比赛不能竞猜')
      guessedMatches(member()).add(String(body.matchId))
      return true
    },

    'GET /mallmarket/actprize/gold': () =>
      prizes({
        'running-shoe': '轻量跑鞋',
        'running-shirt': '运动服饰',
        't-shirt': '国家队球衣',
        'admission-tickets': '品牌优惠券',
        coin: '500积分',
      }),

    'GET /mallmarket/gold/game': ({ user }): GoldGame => ({
      id: goldGameId(),
      lastResultDate: day(-1, 'M月D日'),
      yesterdayGoldNum: 4,
      ...(user && {
        yesterdayGuess: RANGES[1],
        yesterdayIsWin: '1',
        myGuess: goldGuesses(user).get(goldGameId()),
      }),
      matchDate: day(1),
      guessResultDate: `${day(2)} 10:00:00`,
      guessOption: RANGES,
    }),

    'POST /mallmarket/gold/guess': ({ member, body }) => {
      const guesses = goldGuesses(member())
      if (body.id !== goldGameId() || guesses.has(goldGameId())) refuse('今日已参与竞猜')
      const range = RANGES.find((each) => JSON.stringify(each) === JSON.stringify(body.guessOption))
      guesses.set(goldGameId(), range ?? refuse('请选择竞猜的奖牌数'))
      return true
    },

    'GET /mallmarket/actinfo/pop': () => ({ isRafflePop: 1, actId: '9' }),
  }
}

export default guessing
