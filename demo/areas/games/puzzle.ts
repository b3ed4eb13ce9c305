import type { DrawnPiece, HelpSummary, PuzzleGameData, PuzzlePrize, PuzzleWin, WriteOff } from '@/api/puzzle'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import { unsigned, type Area } from '../../routes'
import { inDays, perMember, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import { atCounter } from '../../state/prizes'

const ACTIVITY = '3131'
const PIECES = 9
/** Draws of a day, and the most that friends add. */
const DRAWS = 3
const HELPED_DRAWS = 5

const PRIZES: PuzzlePrize[] = Object.entries({
  'teddy-bear': '小熊公仔',
  teapot: '白瓷茶具',
  camping: '露营套装',
}).map(([art, name], index) => ({
  id: String(3132 + index),
  name,
  url: pictured(`puzzle/whole/${art}`),
  puzzleJson: Array.from({ length: PIECES }, (_, piece) => pictured(`puzzle/piece/${art}-${piece}`)),
}))

interface Player {
  drawn: number
  /** The pieces held, as prize and piece, in the order of their drawing. */
  pieces: [prize: number, piece: number][]
  helpers: { member: Member; time: string }[]
}

/** What the next draws bring; the first member's first draw completes the bear. */
const COMING: [number, number][] = [
  [0, 4],
  [1, 2],
  [1, 7],
  [2, 0],
  [0, 1],
  [2, 5],
  [1, 3],
]

const puzzle: Area = ({ members, prizes }) => {
  const player = perMember((): Player => ({ drawn: 0, pieces: [], helpers: [] }))
  player(members.first).pieces = [0, 1, 2, 3, 5, 6, 7, 8, 3].map((piece) => [0, piece])

  const drawsLeft = (member: Member) =>
    DRAWS + Math.min(HELPED_DRAWS, player(member).helpers.length) - player(member).drawn
  const count = (member: Member, prize: number, piece: number) =>
    player(member).pieces.filter(([p, i]) => p === prize && i === piece).length
  const winsOf = (member: Member) => prizes.of(member).filter(({ game }) => game === 5)

  /** Whether this visit helps the friend whose link brought the member. */
  function help(visitor: Member, code: string | undefined) {
    const friend = code && members.all.find(({ userCode }) => userCode === code)
    if (!friend || friend === visitor) return {}
    const { helpers } = player(friend)
    if (helpers.some(({ member }) => member === visitor)) return { isHelpBox: '1', isHelp: 3 }
    helpers.unshift({ member: visitor, time: timeText() })
    return { isHelpBox: '1', isHelp: 1 }
  }

  return {
    'GET /mallmarket/puzzle/game': ({ member, query }): PuzzleGameData | undefined => {
      if (query.id !== ACTIVITY) return undefined
      const me = member()
      return {
        ...help(me, query.shareUserId),
        puzzleInfo: {
          status: 2,
          startTime: inDays(-6).slice(0, 10),
          endTime: inDays(9).slice(0, 10),
          ruler:
            '每天可以抽 3 块拼图，邀请好友助力最多再得 5 次。\n集齐一幅拼图即得对应好礼，凭核销码到会员服务台领取。',
          shareImg: pictured('live/pintu/logo'),
        },
        puzzlePrizes: PRIZES,
        puzzleUser: {
          headImg: me.headimgUrl,
          nickName: me.nickName,
          puzzleNum: player(me).pieces.length,
          giftNum: winsOf(me).length,
          helpNum: player(me).helpers.length,
          drawNum: drawsLeft(me),
        },
        myPuzzles: PRIZES.map(({ id }, prize) => ({
          prizeId: id,
          puzzleFragments: Array.from({ length: PIECES }, (_, index) => ({
            index,
            number: count(me, prize, index),
          })).filter(({ number }) => number),
        })),
      }
    },

    'GET /mallmarket/puzzle/lotteries': ({ member }): DrawnPiece => {
      const me = member()
      if (drawsLeft(me) < 1) refuse('今日抽奖次数已用完')
      const [prize, piece] = COMING[player(me).drawn++ % COMING.length]
      const isNew = count(me, prize, piece) === 0
      player(me).pieces.push([prize, piece])
      const { name = '', url, puzzleJson } = PRIZES[prize]
      const isWin = isNew && puzzleJson!.every((_url, index) => count(me, prize, index) > 0)
      const won = isWin
        ? prizes.win(me, 5, {
            prizeType: 1,
            prizeName: name,
            prizeImg: url,
            actId: ACTIVITY,
            status: '1',
            writeOffStatus: '0',
          })
        : undefined
      return {
        puzzleFragment: { imgUrl: puzzleJson![piece] },
        isWin,
        prizeImg: won && url,
        prizeUserId: won?.id,
      }
    },

    'GET /mallmarket/puzzle/myPrize': ({ member }): PuzzleWin[] =>
      winsOf(member()).map(({ id, prizeImg, prizeName, writeOffStatus, drawTime }) => ({
        id,
        prizeImg,
        prizeName,
        writeOffStatus,
        drawTime,
        quantity: 1,
      })),

    'GET /mallmarket/puzzle/cash/prize': ({ member, query }): WriteOff => ({
      qrCode: `puzzle-${prizes.get(member(), query.id).id}`,
      puzzlePrize: {
        ...atCounter(),
        prizeStartTime: inDays(0).slice(0, 10),
        prizeEndTime: inDays(30).slice(0, 10),
        detail: '请在有效期内领取，逾期视为放弃。',
      },
    }),

    'GET /mallmarket/puzzle/share': ({ member }): HelpSummary => {
      const { helpers } = player(member())
      return {
        drawMaxNum: HELPED_DRAWS,
        availableDrawNum: Math.max(0, HELPED_DRAWS - helpers.length),
        puzzleUserVos: helpers.map(({ member: friend, time }) => ({
          headImg: friend.headimgUrl,
          nickName: friend.nickName,
          helpDate: time.slice(5, 16),
          helpResult: '助力成功',
        })),
      }
    },

    /** The staff's scanner: open it in another tab while the code shows. */
    'GET /mallapi/demo/prize-counter': unsigned(({ query }) => {
      const id = String(query.code).replace('puzzle-', '')
      const owner = members.all.find((member) => winsOf(member).some((prize) => prize.id === id))
      if (!owner) refuse('核销码无效')
      prizes.get(owner!, id).writeOffStatus = '1'
      return '已核销'
    }),
  }
}

export default puzzle
