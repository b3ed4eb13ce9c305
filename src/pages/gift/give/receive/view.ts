import type { GiftTransferRecord } from '@/api/records/gift-card'
import { Status, statusOf, Viewer } from '../transfers'

export interface TransferView {
  /** Anyone who may still answer counts as the receiver; "late" is anyone else once it is too late. */
  role: 'giver' | 'receiver' | 'late'
  /** The answer dialog shows. */
  asks?: boolean
  /** The cards show instead of a picture. */
  isOpened?: boolean
  /** Ends the viewer's line about the transfer. */
  statusText?: string
  picture?: string
  /** Stands under the picture, in place of all lines. */
  notice?: string
}

type Look = Omit<TransferView, 'role'>

const FOR_GIVER: Partial<Record<string, Look>> = {
  [Status.Pending]: { statusText: '取消转赠', picture: 'gift/unclaimed-status.png' },
  [Status.Received]: { statusText: '领取', picture: 'gift/receive-status.png' },
  [Status.SentBack]: { statusText: '拒绝', picture: 'gift/refuse-img.png' },
  [Status.Withdrawn]: { notice: '本次赠送已被您撤回，该链接已失效！', picture: 'gift/unclaimed.png' },
  [Status.TimedOut]: { statusText: '去查看', picture: 'gift/timeout.png' },
}

const FOR_RECEIVER: Partial<Record<string, Look>> = {
  [Status.Pending]: { asks: true, isOpened: true },
  [Status.Received]: { statusText: '已领取', isOpened: true },
  [Status.SentBack]: { statusText: '已拒绝', picture: 'gift/refuse-img.png' },
  [Status.Withdrawn]: { statusText: '已撤回', picture: 'gift/retract.png' },
  [Status.TimedOut]: { statusText: '超时自动撤回', picture: 'gift/timeout.png' },
}

export function viewOf(transfer: GiftTransferRecord): TransferView {
  const status = statusOf(transfer)
  const viewer = String(transfer.userStatus)
  if (viewer === Viewer.Giver) return { role: 'giver', ...FOR_GIVER[status] }
  if (viewer === Viewer.Receiver || status === Status.Pending)
    return { role: 'receiver', ...FOR_RECEIVER[status] }
  return { role: 'late', notice: '您来晚了，该链接已失效！', picture: 'gift/unclaimed.png' }
}
