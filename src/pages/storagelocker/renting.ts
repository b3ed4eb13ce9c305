import { getLockerorder as rentBox, type LockerRental } from '@/api/lockers'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { isUnconfirmed, offerToCheck } from '@/app/unconfirmed'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { tell } from '@/platform/dialogs'

/**
 * Rents a box, whose door then opens. `onFull` gets the server's words when there is none to be had; `onFailed` asks
 * which boxes are free by now.
 */
export function useRenting(onFull: (words: string) => unknown, onFailed: () => unknown) {
  const { isOnTop } = useNavigation()

  async function rent(rental: LockerRental) {
    const response = await rentBox(rental)
      .then(async (result) => {
        await unwrap(result)
        return result
      })
      .catch((error: unknown) => {
        if (isUnconfirmed(error))
          void offerToCheck('柜门可能已经打开，请先查看我的寄存', '/pages/storagelocker/order')
        throw error
      })
    if (response.msg) return onFull(response.msg)
    if (isOnTop()) return toPage('/pages/storagelocker/success', { query: { code: rental.equipmentNo } })
    // The shopper went on meanwhile, but his box stands open.
    return tell(`${rental.equipmentNo}号柜门已开，请寄存`)
  }

  return useSubmit(rent, { onFailed })
}
