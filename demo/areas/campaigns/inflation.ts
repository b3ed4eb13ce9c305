import type { HelpResult, InflateResult, Invitation, SwellAct, SwellTask } from '@/api/inflation'
import { microPage, pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import { INFLATION_AMOUNTS } from '../../pictures/inflation'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { inDays, perMember, timeText } from '../../state/basics'
import type { Member } from '../../state/members'

const RUNNING = '2561'
const THRESHOLD = 299
const POINTS = 100
const INVITE = 2
const EXCHANGE = 4

/** One task for each stage that follows the first. */
const TASKS = [
  {
    stageType: INVITE,
    mainTitle: '邀请 1 位好友助力',
    subTitle: '好友打开卡片即助力成功',
    art: 'handshake',
    config: {},
  },
  {
    stageType: 3,
    mainTitle: '逛逛年货好物',
    subTitle: '浏览 15 秒，100% 得机会',
    art: 'shopping-bags',
    config: { viewType: 2, viewTime: 15, goodsGroupIds: Object.keys(shops).join() },
  },
  {
    stageType: 3,
    mainTitle: '逛逛青禾美妆馆',
    subTitle: '浏览店铺 10 秒',
    art: 'lipstick',
    config: { viewType: 1, viewTime: 10 },
  },
  {
    stageType: EXCHANGE,
    mainTitle: '积分兑换机会',
    subTitle: `${POINTS} 积分兑换 1 次`,
    art: 'coin',
    config: { consumePoints: POINTS },
  },
]

const couponId = (stage: number) => String(754 + stage)

/** Each finished task gives one chance, and each chance lifts the coupon by a stage. Any other campaign has ended. */
const inflation: Area = ({ coupons, members, points, prizes }) => {
  INFLATION_AMOUNTS.forEach((reduceAmount, index) =>
    coupons.addOffer({
      id: couponId(index + 1),
      name: `${reduceAmount}元膨胀券`,
      reduceAmount,
      premiseAmount: THRESHOLD,
      isShow: '0',
    }),
  )
  const player = perMember(() => ({ stage: 1, tasksDone: 0, isDraw: 0, helpers: [] as Invitation[] }))

  /** A task's id is its owner's member id followed by its index. */
  const taskId = (member: Member, index: number) => `${member.erpCid}${index}`
  const chancesOf = (member: Member) => player(member).tasksDone + 1 - player(member).stage

  function playing(member: Member, actId = RUNNING) {
    if (actId !== RUNNING) refuse('活动已结束')
    return player(member).isDraw ? refuse('您已领取过优惠券') : player(member)
  }

  /** The task of the current stage comes first. */
  function tasksOf(member: Member) {
    const { stage, tasksDone } = player(member)
    const tasks = TASKS.map(({ art, config, ...task }, index): SwellTask => ({
      ...task,
      id: taskId(member, index),
      shopId: shops.beauty.id,
      isComplete: Number(index < tasksDone),
      typeConfig: JSON.stringify({ ...config, icon: pictured(`campaign/prize/${art}`) }),
    }))
    return [...tasks.slice(stage - 1), ...tasks.slice(0, stage - 1)]
  }

  return {
    'GET /mallmarket/couponinflategame/act': ({ member, query }): SwellAct => {
      const { stage, tasksDone, isDraw } = player(member())
      return {
        id: query.actId,
        name: '新年券膨胀',
        status: query.actId === RUNNING ? 2 : 3,
        headImg: pictured('campaign/inflation-head'),
        rule: microPage(2511),
        unreceiveImg: pictured(`campaign/stages/${stage}`),
        receiveImg: pictured(`campaign/stages/${stage}-taken`),
        joinNum: 1,
        couponInflateUser: {
          joinNum: isDraw,
          isDraw,
          stage,
          chance: chancesOf(member()),
          isAllTaskComplete: Number(tasksDone === TASKS.length),
        },
        couponInflateUserTaskList: tasksOf(member()),
      }
    },

    'GET /mallmarket/couponinflategame/inflate': ({ member, query }): InflateResult => {
      const mine = playing(member(), query.actId)
      if (chancesOf(member()) < 1) refuse('没有膨胀机会了')
      const { name, reduceAmount } = coupons.offer(couponId(++mine.stage))
      return {
        money: reduceAmount,
        newCouponName: name,
        condAmount: THRESHOLD,
        expDate: inDays(30).slice(0, 10),
      }
    },

    'GET /mallmarket/couponinflategame/draw': ({ member, query }) => {
      const mine = playing(member(), query.actId)
      mine.isDraw = 1
      const { id, couponName } = coupons.grant(member(), couponId(mine.stage))
      prizes.win(member(), 7, {
        actId: RUNNING,
        prizeSource: '新年券膨胀',
        prizeType: 3,
        prizeName: couponName,
        prizeValue: couponId(mine.stage),
        prizeImg: pictured('lottery/prize/admission-tickets'),
        status: '1',
      })
      return [{ couponName, userCouponId: id }]
    },

    'GET /mallmarket/couponinflategame/help': ({ member, query }): HelpResult => {
      const helper = member()
      const inviter = members.all.find((each) => taskId(each, 0) === query.userTaskId) ?? refuse('邀请已失效')
      const about = { headImg: inviter.headimgUrl, nickName: inviter.nickName }
      const theirs = player(inviter)
      if (inviter === helper) return { ...about, code: 1, reason: '不能为自己助力哦' }
      if (theirs.tasksDone > 0) return { ...about, code: 1, reason: '好友的助力已经满啦' }
      theirs.helpers.push({ headImg: helper.headimgUrl, nickName: helper.nickName, createTime: timeText() })
      theirs.tasksDone = 1
      return { ...about, code: 0, reason: '助力成功' }
    },

    'GET /mallmarket/couponinflategame/invite/page': ({ member, query }) =>
      pageOf(player(member()).helpers, query),

    'POST /mallmarket/couponinflategame/taskComplete': ({ member, body }) => {
      const mine = playing(member())
      const task = TASKS.at(mine.tasksDone)
      if (String(body.userTaskId) !== taskId(member(), mine.tasksDone) || !task || task.stageType === INVITE)
        refuse('任务已完成或未解锁')
      if (task?.stageType === EXCHANGE) points.spend(member(), POINTS, '兑换膨胀机会')
      mine.tasksDone++
      return true
    },
  }
}

export default inflation
