import { getCurrentTitle } from '@/analytics/titles'
import { senTrack } from '@/analytics/track'
import type { Id } from '@/api/records/result'

/** The differences between the two lotteries, apart from their animation. */
export const LOTTERIES = {
  wheel: {
    name: '幸运大转盘',
    path: 'pages/activity/lottery/index',
    pointsPage: '/pages/signrecord/signrecord-info/index',
  },
  'nine-grid': {
    name: '幸运九宫格',
    path: 'pages/activity/nineGrid/index',
    pointsPage: '/pages/user/user-integral-shop/index',
  },
} as const

export type LotteryKind = keyof typeof LOTTERIES

/** The properties that every event of a lottery has. */
export const lotteryProperties = (kind: LotteryKind, id: Id | undefined, name: string | undefined) => ({
  activity_id: id,
  activity_name: name,
  activity_type_first: '玩法活动',
  activity_type_second: LOTTERIES[kind].name,
})

export const trackShare = (kind: LotteryKind, id: Id | undefined, title: string) =>
  senTrack('ActivityPageShareOrCollect', {
    page_name: getCurrentTitle(),
    page_level: '一级',
    ...lotteryProperties(kind, id, title),
    activity_type: '分享',
  })
