import type { InternalMessage } from '@/api/messages'
import { appConfig } from '@/config/settings'
import { readDate, storeTime, type Moment } from '@/utils/date'

const WEEK = 7 * 24 * 60 * 60 * 1000

const iconFile = (name: string) => `${appConfig.fileUrl}client/mp/messages/${name}.png`

export const MESSAGE_TYPES = [
  { type: 1, label: '交易物流', icon: iconFile('logistics') },
  { type: 2, label: '互动消息', icon: iconFile('message') },
  { type: 3, label: '账户通知', icon: iconFile('account') },
  { type: 4, label: '服务通知', icon: iconFile('notice') },
]

/** A type that is not known gets the icon of the service notices. */
export function iconOf({ type, icorType, icorUrl }: InternalMessage) {
  if (Number(icorType ?? 0) !== 0 || Number(type) === 0) return icorUrl
  return MESSAGE_TYPES.find((each) => each.type === Number(type))?.icon ?? iconFile('notice')
}

/** The time of day for today's messages, else month and day. */
export function shortTime(time: Moment, now = storeTime()) {
  const date = readDate(time)
  return date?.format(date.isSame(now, 'day') ? 'HH:mm' : 'MM-DD') ?? ''
}

export const messageTime = (time: Moment, now = storeTime()) =>
  now.diff(readDate(time) ?? now) > WEEK ? '一周前' : shortTime(time, now)
