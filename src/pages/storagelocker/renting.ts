import { computed } from 'vue'
import { ReportedError } from '@/api/errors'
import { getLockerorder as rentBox, newestRentals, type LockerRental } from '@/api/lockers'
import { succeeded } from '@/api/parts'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'

/** The boxes of a group as the steps on them name it. */
export const groupTarget = (equipmentNo: string) => `lockers ${equipmentNo}`

const newestRental = async () => (await unwrap(newestRentals(1)))?.records?.at(0)?.id

/** After this long the door of a rented box no longer stands open. */
const MINUTE = 60 * 1000
const DOOR_CLOSES = 10 * MINUTE

interface Host {
  /** Gets the server's words when there is no box to be had. */
  onFull: (words: string) => unknown
  onRented?: () => unknown
}

/** Rents a box of the group, whose door then opens. */
export function useRenting(equipmentNo: string, { onFull, onRented }: Host) {
  const renting = useStep({
    on: groupTarget(equipmentNo),
    async send(rental: LockerRental, _newest: unknown) {
      const response = await rentBox(rental)
      // Words in a response that succeeded say that no box is free.
      if (succeeded(response) && response.msg) {
        onFull(response.msg)
        throw new ReportedError(response.msg, { code: 0 })
      }
      await unwrap(response)
      return true
    },
    note: (_rental, newest) => newest,
    /** A rental that was not there before is the one. */
    async find(newest, sentAt, isRefused) {
      if (isRefused || Date.now() - sentAt > DOOR_CLOSES) return undefined
      return (await newestRental()) === newest ? undefined : true
    },
    done() {
      onRented?.()
      toPage('/pages/storagelocker/success', { query: { code: equipmentNo } })
    },
    said: `${equipmentNo}号柜门已开，请寄存`,
    isUrgent: true,
  })

  const { busy, submit } = useSubmit(async (rental: LockerRental) =>
    renting.submit(rental, await newestRental()),
  )
  return { ...renting, busy: computed(() => busy.value || renting.busy.value), submit }
}
