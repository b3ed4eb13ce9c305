import { collect as sendAnswer, revoke } from '@/api/gift-transfers'
import type { GiftTransferRecord } from '@/api/records/gift-card'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { getUserInfo } from '@/store/user'
import { listOf } from '@/utils/values'

export const Status = { Pending: '0', Received: '1', SentBack: '2', Withdrawn: '3', TimedOut: '4' } as const
export const Viewer = { Giver: '1', Receiver: '2', Other: '3' } as const
export const Answer = { Take: 1, SendBack: 2 } as const
export type OperType = (typeof Answer)[keyof typeof Answer]

export const statusOf = (transfer: GiftTransferRecord) => String(transfer.status)

export const cardsOf = (transfer: GiftTransferRecord) => listOf(transfer.listUserGiftCardTransferItem)

export const answerTransfer = (transferId: Id, operType: OperType) =>
  unwrap(sendAnswer({ transferId, mobile: getUserInfo()?.phone, operType }))

export async function revokeTransfer(transferId: Id) {
  await unwrap(revoke({ transferId }))
  void showToast('撤销成功！', { icon: 'success' })
}
