import { expect, test } from 'vitest'
import type { BargainInfo, BargainUser } from '@/api/campaigns'
import { actionsOf, afterEnd, cutPercent, leftToCut } from './bargain'

const user = (fields: Partial<BargainUser> = {}): BargainUser => ({
  id: 1,
  bargainId: 2,
  bargainHallId: 3,
  status: '0',
  isBuy: '0',
  havBargainAmount: '30.30',
  cutNum: 1,
  needPeopleNum: 2,
  ...fields,
})

const item = (fields: Partial<BargainInfo> = {}): BargainInfo => ({
  id: 2,
  enable: '1',
  status: '1',
  floorBuy: '0',
  needPeopleNum: 3,
  cutPeopleNum: 2,
  bargainPrice: 59,
  goodsSku: { id: 4, salesPrice: '139.90' },
  ...fields,
})

test.each<[string, BargainInfo, string[]]>([
  ['not started by the viewer', item(), ['start 预计邀请3人帮砍，可59元购得']],
  ['closed before it began', item({ enable: 0, status: 0 }), ['none 该砍价已关闭', 'none 活动未开始']],
  ['over', item({ status: '2' }), ['none 活动已过期']],
  ['for sale at any price', item({ bargainUser: user() }), ['pay 支付￥109.60元 继续砍价']],
  [
    'for sale at the lowest price',
    item({ floorBuy: 1, bargainUser: user() }),
    ['share 预计邀请2人帮砍，可59元购得'],
  ],
  [
    'for sale after two cuts',
    item({ floorBuy: '3', bargainUser: user() }),
    ['share 2人帮砍即可购买，最低59元购得'],
  ],
  [
    'for sale after the second cut',
    item({ floorBuy: '3', bargainUser: user({ cutNum: '2' }) }),
    ['pay 支付￥109.60元 砍至59元拿走'],
  ],
  [
    'completed',
    item({ bargainUser: user({ status: 1, havBargainAmount: 80.9 }) }),
    ['done 已完成砍价 支付59元'],
  ],
  ['bought', item({ bargainUser: user({ status: '1', isBuy: 1 }) }), ['done 已完成砍价 已购买']],
  ['expired', item({ bargainUser: user({ status: '2' }) }), ['none 活动已过期']],
])('the buttons of a bargain that is %s', (_state, info, expected) => {
  const texts = actionsOf(info).map((action) =>
    [action.kind, action.text, ...('goOn' in action ? [action.goOn] : [])].join(' '),
  )
  expect(texts).toEqual(expected)
})

test('progress is reckoned in cents, and nothing to cut is fully cut', () => {
  const info = item({ bargainUser: user() })
  expect([leftToCut(info), cutPercent(info)]).toEqual([50.6, '37.45'])
  expect(cutPercent(item({ bargainPrice: '139.9', bargainUser: user({ havBargainAmount: 0 }) }))).toBe(
    '100.00',
  )
})

test('without its prices a bargain can be neither bought nor started', () => {
  for (const info of [item({ goodsSku: null }), item({ bargainPrice: '', bargainUser: user() })])
    expect(actionsOf(info)).toEqual([])
  expect(actionsOf(item({ goodsSku: null, enable: 0 }))).toHaveLength(1)
})

test('a bargain runs out by the clock when the server does not respond', () => {
  const [past, coming] = ['2020-01-01 00:00:00', '2099-01-01 00:00:00']
  const statuses = (info: BargainInfo) => {
    const { status, bargainUser } = afterEnd(info)
    return [status, bargainUser?.status]
  }
  expect(statuses(item({ validEndTime: past }))).toEqual(['2', undefined])
  expect(statuses(item({ bargainUser: user({ validEndTime: past }) }))).toEqual(['1', '2'])
  expect(statuses(item({ bargainUser: user({ validEndTime: past, status: 1 }) }))).toEqual(['1', 1])
  expect(statuses(item({ validEndTime: past, bargainUser: user({ validEndTime: coming }) }))).toEqual([
    '1',
    '0',
  ])
})
