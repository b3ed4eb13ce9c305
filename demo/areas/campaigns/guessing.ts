import type {
  CompetitionMatch,
  GoldGame,
  GoldGuessOption,
  GoldMedalGuess,
  MatchGuess,
} from '@/api/activities'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember, storeTime } from '../../state/basics'
import type { Member } from '../../state/members'

const day = (ahead: number, format = 'YYYY-MM-DD') => storeTime().add(ahead, 'day').format(format)

const prizes = (names: Record<string, string>) =>
  Object.entries(names).map(([art, prizeName]) => ({ prizeName, url: pictured(`campaign/prize/${art}`) }))

const team = (name: string, art: string) => ({ name, img: pictured(`campaign/prize/${art}`) })

/** The matches by their day, counted from today. */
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

/** The wheel that pays out right guesses. */
const LOTTERY = '9'

const pastGuess = (
  [a, artA, scoreA]: [string, string, number],
  [b, artB, scoreB]: [string, string, number],
  guessDetail: string,
  fields: Partial<MatchGuess>,
): MatchGuess => ({
  matchStartTime: '20:00',
  matchName: `${a}VS${b}`,
  isEnd: 1,
  guessDetail,
  teamA: { ...team(a, artA), score: scoreA },
  teamB: { ...team(b, artB), score: scoreB },
  marketId: LOTTERY,
  ...fields,
})

/** The first member's guesses of the quarter-finals: right with a draw, right and drawn, wrong. */
const quarterFinals = (): Record<string, MatchGuess[]> => ({
  [day(-3, 'M月D日')]: [
    pastGuess(['英格兰', 'lion', 2], ['瑞士', 'bell', 1], '英格兰胜', { guessResult: 1, isRaffle: 1 }),
    pastGuess(['荷兰', 'tulip', 2], ['土耳其', 'crescent-moon', 1], '荷兰胜', {
      guessResult: 1,
      isRaffle: 0,
    }),
  ],
  [day(-4, 'M月D日')]: [pastGuess(['西班牙', 'ox', 2], ['德国', 'eagle', 1], '德国胜', { guessResult: 2 })],
})
const SEMI_FINALS = 3

const guessing: Area = ({ members }) => {
  const guessedMatches = perMember(() => new Map<string, string>())
  const isFirst = (member: Member) => member === members.first

  /** Today's guesses are still open. */
  const openGuesses = (member: Member): MatchGuess[] =>
    MATCHES.filter(({ id }) => guessedMatches(member).has(id)).map(({ id, teamA, teamB }) => ({
      matchStartTime: '03:00',
      matchName: `${teamA.name}VS${teamB.name}`,
      isEnd: 0,
      guessDetail: guessedMatches(member).get(id),
      teamA,
      teamB,
      guessResult: 0,
    }))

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
      const { teamA, teamB } = MATCHES.find(({ id }) => id === body.matchId)!
      const outcomes: Record<string, string> = { 0: '平局', 1: `${teamA.name}胜`, 2: `${teamB.name}胜` }
      guessedMatches(member()).set(
        String(body.matchId),
        outcomes[String(body.supportTeam)] ?? refuse('请选择球队'),
      )
      return true
    },

    'GET /mallmarket/match/currentType': ({ member }) => (isFirst(member()) ? 2 : SEMI_FINALS),

    'GET /mallmarket/match/myGuess': ({ member, query }) => {
      if (query.matchType === '2' && isFirst(member())) return quarterFinals()
      const open = openGuesses(member())
      return Number(query.matchType) === SEMI_FINALS && open.length ? { [day(0, 'M月D日')]: open } : null
    },

    'GET /mallmarket/gold/myGuess': ({ member }): GoldMedalGuess[] => {
      const today = goldGuesses(member()).get(goldGameId())
      const open = today ? [{ matchDate: day(1), myGuess: today, guessResult: 0 }] : []
      if (!isFirst(member())) return open
      return [
        ...open,
        {
          matchDate: day(-1),
          goldNum: 4,
          myGuess: RANGES[1],
          guessResult: 1,
          isRaffle: 1,
          marketId: LOTTERY,
        },
        { matchDate: day(-2), goldNum: 7, myGuess: RANGES[3], guessResult: 2, marketId: LOTTERY },
      ]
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
