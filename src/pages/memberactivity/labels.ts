import type { Amount } from '@/api/records/result'

/* The server's codes arrive as numbers or texts. */

type Code = Amount | null | undefined

export const isCode = (code: Code, ...codes: number[]) =>
  codes.some((other) => String(code) === String(other))

const UNKNOWN = '未知状态'

/** What an activity's `apiStatus` means to the member who looks at it. */
export const ActivityStatus = {
  Upcoming: 1,
  Running: 2,
  Ended: 3,
  Full: 4,
  TooFewPoints: 5,
  SignedUp: 6,
  Open: 7,
} as const

const STATUSES: Record<string, string | undefined> = {
  1: '未开始',
  2: '进行中',
  3: '已结束',
  4: '已报满',
  5: '积分不足',
  6: '已报名',
  7: '可报名',
}

export const statusLabel = (status: Code) => STATUSES[String(status)] ?? UNKNOWN

const FREE = 1

const METHODS: Record<string, string | undefined> = {
  [FREE]: '免费报名',
  2: '积分报名',
  3: '付费报名',
  4: '积分付费报名',
}

/** How one signs up: with points, money, both or nothing. */
export const methodLabel = (method: Code) => METHODS[String(method)] ?? UNKNOWN
export const isFree = (method: Code) => isCode(method, FREE)

export const OrderStatus = {
  Unpaid: 0,
  SignedUp: 1,
  Attended: 2,
  Ended: 3,
  Cancelled: 4,
  Refunded: 5,
} as const

export interface OrderBadge {
  label: string
  /** On the image host. */
  picture?: string
}

const CANCELLED = { label: '已取消', picture: 'live/bg-grey.png' }

const BADGES: Record<string, OrderBadge | undefined> = {
  0: { label: '待付款', picture: 'live/bg-red.png' },
  1: { label: '已报名', picture: 'live/bg-orange.png' },
  2: { label: '已参加', picture: 'live/bg-green.png' },
  3: { label: '已结束', picture: 'live/bg-orange.png' },
  4: CANCELLED,
  5: CANCELLED,
}

export const orderBadge = (status: Code): OrderBadge => BADGES[String(status)] ?? { label: UNKNOWN }
