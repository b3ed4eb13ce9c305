import { expect, test, vi } from 'vitest'
import { tierLines } from '../task/tiers'
import { buildEnvelopes, catchOf } from './dialogs/envelopes'
import { helpResult } from './dialogs/help-results'
import { taskRow, taskTarget } from './dialogs/tasks'
import { entryOf, loadQuery } from './entry'
import { finalPrizeOf, mustReplace, stageWinOf } from './results'

test('links, codes and cards name the activity and the inviter', () => {
  const link = 'https://qinghe.example/ma/game?id=57&inviteCode=S01'
  const cases: [Parameters<typeof entryOf>[0], object][] = [
    [{ scene: '57&ab12' }, { id: '57', shareUserId: 'ab12' }],
    [{ scene: '57' }, { id: '57' }],
    [{ q: link }, { id: '57', inviteCode: 'S01' }],
    [{ q: 'undefined' }, {}],
    [{ id: '57', shareId: '58', sharer_user_code: 'ab12' }, { id: '57' }],
    [
      { shareId: '58', sharer_user_code: 'ab12' },
      { id: '58', shareUserId: 'ab12' },
    ],
    [{}, {}],
  ]
  for (const [query, sent] of cases) expect(loadQuery(entryOf(query))).toEqual(sent)
})

test("a stage's prize opens only for what this very watering has won", () => {
  const gift = { name: '曲奇', prizeType: 3 }
  const cases: [Parameters<typeof stageWinOf>[0], object | undefined][] = [
    [
      { isGive: '1', givePrize: [gift], finishNum: 30 },
      { gifts: [gift], finishNum: 30 },
    ],
    [
      { isDraw: 1, drawPath: '9', finishNum: '60' },
      { gifts: [], drawPath: '9', finishNum: 60 },
    ],
    [
      { isGive: '1', givePrize: [gift] },
      { gifts: [gift], finishNum: 0 },
    ],
    [{ isDraw: '1', finishNum: 60 }, undefined],
    [{ isDraw: 0, drawPath: '9', finishNum: 60 }, undefined],
    [{ isGive: 1, givePrize: null, finishNum: 60 }, undefined],
    [{ isGive: '1', givePrize: [gift], finishNum: 0 }, undefined],
    [{ isGive: '0', givePrize: [gift], finishNum: 30 }, undefined],
  ]
  for (const [result, win] of cases) {
    const expected = win && { drawPath: undefined, stageName: '小树', ...win }
    expect(stageWinOf(result, '小树')).toEqual(expected)
  }
  expect([null, undefined, '', 'null', {}].map(finalPrizeOf)).toEqual(Array(5).fill(undefined))
})

test('the chosen prize stays unless the server says that it has run out', () => {
  const flags = [undefined, 0, '0', '', 1, '1', 2]
  const isReplaced = flags.map((isNeedReplace) => mustReplace({ isNeedReplace }))
  expect(isReplaced).toEqual([false, false, false, false, true, true, true])
})

test('tasks say what they want, and lead on', () => {
  const task = (taskType: number | string, finishStatus: number | string) => ({
    id: '7',
    taskType,
    finishStatus,
    name: '规则',
    browseTime: 15,
    spuGroupId: 'food',
  })
  const of = (...[type, status]: Parameters<typeof task>) => [
    taskRow(task(type, status))?.text,
    taskTarget(task(type, status), '57')?.split('?')[0],
  ]
  expect(of('0', 0)).toEqual(['去签到', 'dialog'])
  expect(of(0, '1')).toEqual(['今日已签到', undefined])
  expect(of('1', '0')).toEqual(['去逛逛', '/pages/sproutParadise/task/browseProduct'])
  expect(of(2, 1)).toEqual(['查看邀请', 'dialog'])
  expect(of('3', 1)).toEqual(['查看奖励', '/pages/sproutParadise/task/rewardList'])
  // Any other state looks open, but there is nothing to do.
  expect(of('4', 2)).toEqual(['去助力', undefined])
  expect(of('9', 0)).toEqual([undefined, undefined])
})

test('the red envelopes hold no more than the task allows', () => {
  const props = (task: object) =>
    buildEnvelopes(task).packets.filter(({ prizeType }) => prizeType === '道具').length
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.1)
  expect(buildEnvelopes({}).packets).toHaveLength(90)
  expect(props({ packUpperLimit: '8', browseTime: '10' })).toBe(8)
  expect(props({ browseTime: 10 })).toBe(0)

  const { packets } = buildEnvelopes({ packUpperLimit: 2, packExceedLimit: 5, browseTime: 2 })
  expect(catchOf(packets, '6')).toEqual({ taskId: '6', redPacket: 2, points: 20 })
  expect(buildEnvelopes({ browseTime: 1 }).packets.every(({ isEmpty }) => isEmpty)).toBe(true)
  random.mockRestore()
})

test("a friend reads what the help has achieved, in the game's own words", () => {
  const skin = { templateComponent: { TemplateType: 2 } }
  expect(helpResult(3, true, skin)).toMatchObject({
    button: '进入青禾乐园',
    description: '青禾乐园堆雪人免费得好礼活动火爆进行中赶快来堆雪人吧！',
  })
  expect(helpResult(3, false, skin)).toMatchObject({ button: '马上了解' })
  expect(helpResult(1, false, {})?.description).toContain('未知活动')
  expect(helpResult(5, false, skin)).toBeUndefined()
})

test('the last order tier has no upper end', () => {
  const tiers = [
    { minAmount: 100, maxAmount: 200, reward: 5 },
    { minAmount: 200, reward: 10 },
  ]
  expect(tierLines(tiers, '水滴')).toEqual([
    '订单金额满100元至200元之间，奖励5水滴,',
    '订单金额满200元以上，奖励10水滴,',
  ])
  expect(tierLines(null, '水滴')).toEqual([])
})
