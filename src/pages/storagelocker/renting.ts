import { ReportedError } from '@/api/errors'
import { getLockerorder as rentBox, newestRentals, type LockerRental } from '@/api/lockers'
import { succeeded } from '@/api/parts'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'

const newestRental = async () => String((await unwrap(newestRentals(1)))?.records?.at(0)?.id)

/** The door of a rented box has closed ten minutes after the request. A rental that is found later opens no door. */
const MINUTE = 60 * 1000
const DOOR_CLOSES = 10 * MINUTE

interface Host {
  /** Called with the server's message when no box is free. */
  onFull: (words: string) => unknown
  onRented?: () => unknown
}

/** Rents a box of the group, whose door then opens. */
export function useRenting(equipmentNo: string, { onFull, onRented }: Host) {
  return useStep({
    on: targets.lockers(equipmentNo),
    async send(rental: LockerRental) {
      const response = await rentBox(rental)
      // A successful response with a message means that no box is free.
      if (succeeded(response) && response.msg) {
        onFull(response.msg)
        throw new ReportedError(response.msg, { code: 0 })
      }
      await unwrap(response)
      return true
    },
    before: newestRental,
    /** After a lost response, a new rental in the list proves that the request has succeeded. */
    async find({ before, at }) {
      if (Date.now() - at > DOOR_CLOSES) return undefined
      return (await newestRental()) === before ? undefined : true
    },
    done() {
      onRented?.()
      toPage('/pages/storagelocker/success', { query: { code: equipmentNo } })
    },
    said: `${equipmentNo}号柜门已开，请寄存`,
    isUrgent: true,
    look: { content: '柜门可能已开，请先到“我的寄存”查看', url: '/pages/storagelocker/order' },
  })
}
