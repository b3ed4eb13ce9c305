import { currentPhone } from '@/api/account'
import { collect as sendAnswer, revoke } from '@/api/gift-transfers'
import type { GiftTransferRecord } from '@/api/records/gift-card'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

export const Status = { Pending: '0', Received: '1', SentBack: '2', Withdrawn: '3', TimedOut: '4' } as const
/** The kind of the transfers that the user has given. */
export const GIVEN = '1'

export const Viewer = { Giver: '1', Receiver: '2', Other: '3' } as const
export const Answer = { Take: 1, SendBack: 2 } as const
export type OperType = (typeof Answer)[keyof typeof Answer]

export const statusOf = (transfer: GiftTransferRecord) => String(transfer.status)

export const cardsOf = (transfer: GiftTransferRecord) => listOf(transfer.listUserGiftCardTransferItem)

/** Takes a transfer, or sends it back. `taken` follows the first. */
export function useAnswering(taken?: (id: Id) => unknown) {
  const step = (operType: OperType, said: string, done?: typeof taken) =>
    useStep({
      on: (id: Id) => targets.giftTransfer(id),
      async send(transferId: Id) {
        await unwrap(sendAnswer({ transferId, mobile: await currentPhone(), operType }))
        return transferId
      },
      done,
      said,
    })
  const steps = {
    [Answer.Take]: step(Answer.Take, '礼品卡已领取', taken),
    [Answer.SendBack]: step(Answer.SendBack, '礼品卡已退还'),
  }
  return {
    answer: (id: Id, operType: OperType) => steps[operType].submit(id),
    isBusy: steps[Answer.Take].isBusy,
  }
}

export const useRevoking = () =>
  useStep({
    on: targets.giftTransfer,
    send: (transferId: Id) => unwrap(revoke({ transferId })),
    done: () => showToast('撤销成功！', { icon: 'success' }),
    said: '礼品卡转赠已撤销',
  })
