import type {
  GrowthState,
  OrderTier,
  RedPacketTask,
  WateringResult,
  WaterPrize,
  WaterTask,
} from '@/api/records/water-tree'
import { pictured } from '../../design/entries'
import { refuse } from '../../protocol'
import type { State } from '../../state'
import { idsAfter, storeTime } from '../../state/basics'
import type { Play, Prize } from '../../state/growth'
import type { Member } from '../../state/members'
import { ENDED, GAMES, type Game } from './games'

const EACH = 10
const RAINS_A_DAY = 3
/** The list of all prizes has no tab for this game; it opens with this one. */
const LISTED = 7
const FRIENDS = 3

export const TASK = { SignIn: 0, Browse: 1, Invite: 2, Order: 3, Brand: 4, Code: 5, Rain: 6 } as const
const PAYS: Record<number, number> = { 0: 10, 1: 20, 2: 30, 4: 20, 5: 50 }
const TIERS: OrderTier[] = [
  { minAmount: 50, maxAmount: 200, reward: 30 },
  { minAmount: 200, maxAmount: 500, reward: 80 },
  { minAmount: 500, reward: 200 },
]

const today = () => storeTime().format('YYYY-MM-DD')

/** The growth games of every member. */
export function createGrowth({
  catalogue,
  coupons,
  growthPlays,
  members,
  orders,
  points,
  prizes,
  storeCoupons,
}: State) {
  const nextCode = idsAfter(8800260000)
  const redeemable = new Map<string, WaterPrize>()

  const gameOf = (id: unknown) =>
    [...GAMES, ENDED].find((game) => game.id === String(id)) ?? refuse('活动不存在')

  const playOf = (member: Member, { id }: Game) => growthPlays.of(member, id)

  const stockOf = (play: Play, { id, stock }: Prize) => (play.gone.has(id) ? 0 : stock)
  const stageAt = ({ stages }: Game, spent: number) => stages.filter(({ from }) => from <= spent).length
  const levelOf = (game: Game, { spent }: Play) => Number(spent >= game.total)

  function progress(game: Game, { spent }: Play) {
    const stage = stageAt(game, spent)
    const from = game.stages[stage - 1].from
    const to = game.stages[stage]?.from ?? game.total
    return { schedule: Math.min(1, (spent - from) / (to - from)), needWaterNum: Math.max(0, to - spent) }
  }

  const treeOf = (game: Game, play: Play) => {
    const growthStage = stageAt(game, play.spent)
    return {
      name: game.stages[growthStage - 1].name,
      treeImg: pictured(`paradise/${game.skin}/stage${growthStage}`),
      growthStage,
      fullLevel: levelOf(game, play),
    }
  }

  /** Files a won prize with the prizes of all games, where the rest of its road begins. */
  function win(member: Member, game: Game, prize: Prize, id?: string): WaterPrize {
    const { skuId, holds, ...record } = prize
    const listed = {
      id,
      actId: game.id,
      prizeName: prize.name,
      prizeImg: prize.url,
      prizeSource: game.info.name,
      actTypeDesc: '青禾乐园',
      source: '青禾乐园',
    }
    const won: WaterPrize = { ...record, waterInfoId: game.id }
    if (prize.prizeType === 1) {
      coupons.grant(member, prize.prizeValue)
      prizes.win(member, LISTED, { ...listed, prizeType: 3, prizeValue: prize.prizeValue, status: '1' })
    } else if (prize.prizeType === 3 && skuId) {
      won.userPrizeId = prizes.win(member, LISTED, { ...listed, prizeType: 1, skuId }).id
    } else if (holds) {
      const hidden = { ...holds, waterInfoId: game.id, couponNo: nextCode() }
      redeemable.set(hidden.couponNo, hidden)
      prizes.win(member, LISTED, { ...listed, prizeType: 2, waterPrizeId: prize.id, hidden })
    } else {
      const { couponNo } = storeCoupons.issue(member, { couponName: prize.name, useType: '03' })
      won.couponNo = couponNo
      redeemable.set(couponNo, won)
      prizes.win(member, LISTED, {
        ...listed,
        prizeType: 6,
        couponNo,
        status: '1',
        writeOffStatus: '0',
        waterPrize: won,
      })
    }
    return won
  }

  /** Once the blind box is open, its content is the final prize. */
  const finalPrize = (member: Member, { won }: Play) =>
    prizes.of(member).find(({ waterPrizeId, blindBox }) => blindBox && waterPrizeId === won?.id)?.blindBox ??
    won ??
    null

  const isDone = (play: Play, type: number) => play.done.get(type) === today()
  const helpersToday = (play: Play) => play.helpers.filter(({ day }) => day === today())
  const rainsLeft = (play: Play) => RAINS_A_DAY - (play.rains.get(today()) ?? 0)
  const taskId = ({ id }: Game, type: number) => `${id}${type}`

  const redPacketOf = (game: Game, play: Play): RedPacketTask | null =>
    rainsLeft(play) > 0
      ? {
          id: taskId(game, TASK.Rain),
          currentNum: rainsLeft(play),
          browseTime: 10,
          packUpperLimit: 8,
          packExceedLimit: 5,
          layerTaskDetail: `每天可以参加 ${RAINS_A_DAY} 次红包雨。点开落下的红包，里面有${game.template.tip2}或积分，时间到后自动结算到账。`,
        }
      : null

  /** The result of opening a friend's link, as the app's help state. */
  function help(game: Game, friend: Member, inviterCode: string) {
    const inviter = members.all.find(({ userCode }) => userCode === inviterCode)
    if (!inviter || inviter === friend) return 0
    const play = playOf(inviter, game)
    const hasHelped = (each: Member) =>
      playOf(each, game).helpers.some(({ member, day }) => member === friend && day === today())
    if (hasHelped(inviter)) return 4
    if (members.all.some((each) => each !== inviter && hasHelped(each))) return 2
    if (helpersToday(play).length >= FRIENDS) return 1
    play.helpers.push({ member: friend, day: today() })
    play.held += PAYS[TASK.Invite]
    if (helpersToday(play).length >= FRIENDS) play.done.set(TASK.Invite, today())
    return 3
  }

  function finish(member: Member, id: string) {
    const game = gameOf(id.slice(0, -1))
    const type = Number(id.slice(-1))
    const play = playOf(member, game)
    if (!PAYS[type] || type === TASK.Invite) refuse('任务不存在')
    const giveWaterNum = isDone(play, type) ? 0 : PAYS[type]
    play.done.set(type, today())
    play.held += giveWaterNum
    return { game, giveWaterNum, tomorrowWaterNum: PAYS[type] }
  }

  orders.onPaid((order, member) => {
    for (const [id, play] of growthPlays.all(member)) {
      const { goods } = gameOf(id)
      const isListed = order.listOrderItem.some(({ spuId }) => catalogue.find(spuId)?.shop === goods)
      const tier = TIERS.findLast(({ minAmount }) => order.paymentPrice >= Number(minAmount))
      if (!isListed || !tier) continue
      const reward = Number(tier.reward)
      play.held += reward
      play.done.set(TASK.Order, today())
      play.orders.unshift({ order, reward })
    }
  })

  return {
    gameOf,
    playOf,
    redeemable,
    taskId,

    state(member: Member, id: unknown, { inviter, store }: { inviter?: string; store?: string }) {
      const game = gameOf(id || GAMES[0].id)
      const play = playOf(member, game)
      const isHelp = inviter ? help(game, member, inviter) : undefined
      const scanned = store && !isDone(play, TASK.Code) ? finish(member, taskId(game, TASK.Code)) : undefined
      const state: GrowthState = {
        waterInfo: game.info,
        waterTemplate: game.template,
        waterTree: treeOf(game, play),
        waterUser: {
          headImg: member.headimgUrl ?? undefined,
          nickName: member.nickName,
          waterNum: play.held,
          finsheNum: play.spent,
        },
        fullLeavePrize: levelOf(game, play) ? finalPrize(member, play) : null,
        isSelectPrize: play.chosen ? 0 : 1,
        optionalPrizes: game.prizes.map((prize) => ({
          id: prize.id,
          waterInfoId: game.id,
          name: prize.name,
          url: prize.url,
          prizeNum: stockOf(play, prize),
        })),
        prizePics: game.prizes.map(({ name, url }) => ({ name, url })),
        selectedPrize: play.chosen
          ? { name: play.chosen.name, url: play.chosen.url, prizeType: String(play.chosen.prizeType) }
          : null,
        prizeUsers: WINNERS.map((nickname, index) => ({
          nickname,
          prizeName: game.prizes[index % game.prizes.length].name,
        })),
        isShowWinner: 1,
        needWaterTotal: game.total,
        ...progress(game, play),
        isHelpBox: isHelp === undefined ? 0 : 1,
        isHelp,
        isScanCode: scanned ? 1 : 0,
        scanCodeWaterNum: scanned?.giveWaterNum,
        scanCodeTomorrowWaterNum: scanned?.tomorrowWaterNum,
        redPacket: redPacketOf(game, play),
      }
      return state
    },

    water(member: Member, id: unknown): WateringResult {
      const game = gameOf(id)
      const play = playOf(member, game)
      const { chosen } = play
      if (game === ENDED) refuse('活动已结束')
      if (!chosen) return refuse('请先选择礼品')
      if (levelOf(game, play)) refuse('您已完成当前游戏')
      if (!play.held) refuse(`${game.template.tip2}不足`)

      const before = stageAt(game, play.spent)
      const wateredNum = Math.min(EACH, play.held, game.total - play.spent)
      play.held -= wateredNum
      play.spent += wateredNum
      play.waterings++
      if (chosen.goneAfter && play.waterings >= chosen.goneAfter) play.gone.add(chosen.id)

      const { gifts = [], lottery, from } = game.stages[stageAt(game, play.spent) - 1]
      const isUp = stageAt(game, play.spent) > before
      const won = isUp ? gifts.map((gift) => ({ ...win(member, game, gift), qualifyNum: from })) : []
      const isFull = levelOf(game, play)
      if (isFull) play.won = win(member, game, chosen, chosen.prizeType === 3 ? game.id : undefined)
      return {
        surplusNum: play.held,
        wateredNum,
        schedule: progress(game, play).schedule,
        upgrade: Number(isUp),
        waterTree: treeOf(game, play),
        fullLevel: isFull,
        fullLevelPrize: play.won ?? null,
        isGive: won.length ? '1' : '0',
        givePrize: won,
        isDraw: isUp && lottery ? '1' : '0',
        drawPath: isUp ? lottery : undefined,
        finishNum: play.spent,
        isNeedReplace: isFull || stockOf(play, chosen) > 0 ? 0 : 1,
      }
    },

    optional(member: Member, id: unknown) {
      const game = gameOf(id)
      const play = playOf(member, game)
      return game.prizes.map((prize) => ({
        id: prize.id,
        waterInfoId: game.id,
        name: prize.name,
        url: prize.url,
        prizeNum: stockOf(play, prize),
        isSelect: Number(prize === play.chosen),
      }))
    },

    choose(member: Member, id: unknown, prizeId: unknown) {
      const game = gameOf(id)
      const play = playOf(member, game)
      const prize = game.prizes.find((each) => each.id === String(prizeId)) ?? refuse('礼品不存在')
      if (stockOf(play, prize) <= 0) refuse('礼品已抢光')
      if (levelOf(game, play)) refuse('已完成游戏，不能更换礼品')
      play.chosen = prize
      play.waterings = 0
      return true
    },

    tasks(member: Member, id: unknown): WaterTask[] {
      const game = gameOf(id)
      const play = playOf(member, game)
      const word = game.template.tip2!
      const task = (type: number, name: string, more?: Partial<WaterTask>): WaterTask => ({
        id: taskId(game, type),
        taskType: String(type),
        finishStatus: Number(type === TASK.Rain ? rainsLeft(play) <= 0 : isDone(play, type)),
        name,
        ...more,
      })
      return [
        task(TASK.SignIn, `每天签到得${PAYS[0]}${word}`),
        task(TASK.Browse, `浏览15秒得${PAYS[1]}${word}`, { browseTime: 15, spuGroupId: game.goods }),
        task(TASK.Invite, `每邀请1位好友得${PAYS[2]}${word}`, {
          shareNum: FRIENDS,
          detail: '快来青禾乐园帮我助力，一起得好礼',
          taskImg: pictured('paradise/invitation'),
        }),
        task(TASK.Order, `每笔订单最高得200${word}`, { buyRewardNums: TIERS, spuGroupId: game.goods }),
        task(TASK.Brand, `逛品牌店15秒得${PAYS[4]}${word}`, { browseTime: 15 }),
        task(TASK.Code, `到店扫码得${PAYS[5]}${word}`, { detail: guidance(game, word) }),
        task(TASK.Rain, `抢到的红包里都有${word}`),
      ]
    },

    finish,

    friends(member: Member, id: unknown) {
      const helpers = helpersToday(playOf(member, gameOf(id)))
      return {
        giveWaterNum: helpers.length * PAYS[TASK.Invite],
        tomorrowWaterNum: FRIENDS * PAYS[TASK.Invite],
        waterUserVos: helpers.map(({ member: friend }) => ({
          headImg: friend.headimgUrl,
          nickName: friend.nickName,
        })),
      }
    },

    rewards: (member: Member, id: unknown) =>
      playOf(member, gameOf(id)).orders.map(({ order, reward }) => ({
        orderNo: order.orderNo,
        paymentPrice: order.paymentPrice.toFixed(2),
        paymentTime: order.paymentTime,
        rewardWater: reward,
        refundStatus: order.listOrderItem.some(({ refundAmount }) => refundAmount) ? 1 : 0,
      })),

    rain(member: Member, { taskId: id, redPacket, points: caught }: Record<string, unknown>) {
      const game = gameOf(String(id).slice(0, -1))
      const play = playOf(member, game)
      if (rainsLeft(play) <= 0) refuse('今日次数已用完')
      play.rains.set(today(), (play.rains.get(today()) ?? 0) + 1)
      const propNum = Math.min(Number(redPacket) || 0, 8)
      const won = Math.min(Number(caught) || 0, 150)
      play.held += propNum
      points.add(member, won, '青禾乐园红包雨')
      return { propNum, points: won, joinNum: rainsLeft(play) }
    },
  }
}

const guidance = (game: Game, word: string) =>
  `<p>青禾百货各店的活动码贴在这些地方，扫一扫就能得到${word}：</p><p><img src="${pictured('paradise/codes')}"></p><ol><li>总店 1F 会员服务台</li><li>西林店 3F 扶梯口</li><li>东门店停车场出口</li></ol><p>没带手机到店？<a href="/pages/sproutParadise/task/codeResult?scene=${game.id}${TASK.Code}%26S01">试试总店的活动码</a></p>`

const WINNERS = ['小满', '阿禾', '林小夏', '南风', '知了', '一颗橙子', '云朵', '青山', '木木', '晚晚']
