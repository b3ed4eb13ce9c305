import { ref } from 'vue'
import { unlessRefused } from '@/api/errors'
import { preOrder as settle, type LockerSettlement } from '@/api/lockers'
import { unwrap, type RequestOptions } from '@/api/request'
import { keepOverLogin } from '@/composables/expired-login'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { whenOver } from '@/store/steps'
import { targets } from '@/store/targets'

/**
 * What taking a bag back costs. The server reckons it for the points that were confirmed last. After a failure nobody
 * knows what it has reckoned with, so there is nothing to pay by until it has done so anew.
 */
export function useSettlement(orderId: string) {
  const usedPoints = ref<number>()
  keepOverLogin(
    'points',
    () => usedPoints.value,
    (points) => (usedPoints.value = points),
  )

  /** Points only count with the key of the settlement before. */
  const settleWith = ({ orderKey }: LockerSettlement, options?: RequestOptions) =>
    unwrap(settle({ orderId, usedPoints: usedPoints.value, orderKey }, options))

  const settlement = useLoader(
    async () => {
      // The fee may be paid: `payments.ts` tells, and leads on from here.
      await whenOver(targets.lockerOrder(orderId), 'confirming')
      const plain = orderId ? await unwrap(settle({ orderId })) : undefined
      if (!plain || !usedPoints.value) return plain
      // The points may have been spent elsewhere. The amounts show that, and a refused payment has said so already.
      const reduced = await unlessRefused(settleWith(plain, { quiet: true }))
      if (!reduced) usedPoints.value = undefined
      return reduced ?? plain
    },
    { signedInOnly: true },
  )

  /** Points that are confirmed while others are settled come after them. */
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
