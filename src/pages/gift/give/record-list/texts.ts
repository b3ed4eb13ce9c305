import type { GiftTransferRecord } from '@/api/records/gift-card'
import { sayTime } from '@/utils/date'
import { Status, statusOf } from '../transfers'

export const STATUS_TEXTS: Partial<Record<string, string>> = {
  [Status.Pending]: '赠送中',
  [Status.Received]: '已送出',
  [Status.SentBack]: '已退回',
  [Status.Withdrawn]: '已撤销',
  [Status.TimedOut]: '已过期',
}

/** The friend and the date of a row. */
export function linesOf(transfer: GiftTransferRecord, { given }: { given: boolean }) {
  const { nickName, receiveUserName, createTime, updateTime } = transfer
  const isTaken = statusOf(transfer) === Status.Received
  if (!given) return [`来自好友：${nickName ?? ''}`, ...(isTaken ? [`接收日期：${sayTime(updateTime)}`] : [])]
  return [...(receiveUserName ? [`赠予好友：${receiveUserName}`] : []), `送出日期：${sayTime(createTime)}`]
}
