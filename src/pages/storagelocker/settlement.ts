import { unlessRefused } from '@/api/errors'
import { preOrder as settle, type LockerSettlement } from '@/api/lockers'
import { unwrap, type RequestOptions } from '@/api/request'
import { useDraft } from '@/composables/drafts'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { whenOver } from '@/store/steps'
import { targets } from '@/store/targets'

/**
 * What taking a bag back costs. The server calculates it with the points that were confirmed last. After a failure it
 * is unknown which points it has used, so nothing can be paid until the fee has been loaded again.
 */
export function useSettlement(orderId: string) {
  const usedPoints = useDraft<number | undefined>('points', undefined)

  /** The server only accepts points together with the key of its previous calculation. */
  const settleWith = ({ orderKey }: LockerSettlement, options?: RequestOptions) =>
    unwrap(settle({ orderId, usedPoints: usedPoints.value, orderKey }, options))

  const settlement = useLoader(
    async () => {
      // If a payment is unconfirmed, this waits: `payments.ts` opens the next page when the fee is paid.
      await whenOver(targets.lockerOrder(orderId), 'confirming')
      const plain = orderId ? await unwrap(settle({ orderId })) : undefined
      if (!plain || !usedPoints.value) return plain
      // The points may have been spent elsewhere. No message is needed, as the amounts show it.
      const reduced = await unlessRefused(settleWith(plain, { quiet: true }))
      if (!reduced) usedPoints.value = undefined
      return reduced ?? plain
    },
    { signedInOnly: true },
  )

  /** If points are confirmed while others are being sent, they are sent afterwards. */
  const { busy, submit: spend } = useSubmit(
    async (points: number) => {
      usedPoints.value = points
      const reduced = settlement.data && (await settleWith(settlement.data))
      if (reduced) settlement.data = reduced
      else await settlement.restart()
    },
    { inTurn: true, onFailed: settlement.restart },
  )

  return { settlement, busy, spend }
}
