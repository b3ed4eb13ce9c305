import { refusal } from '@/api/errors'
import {
  getEquipmentByNo,
  getLockerorder as rentBox,
  newestRentals,
  type LockerOrder,
  type LockerRental,
} from '@/api/lockers'
import { unwrap } from '@/api/request'
import { toPage } from '@/app/navigate'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'

const newest = async (size: number) => listOf((await unwrap(newestRentals(size)))?.records)
const idOf = (rental?: LockerOrder) => String(rental?.id)

/** Whether two texts may name the same place. A record may leave it out. */
const mayBe = (text?: string | null, other?: string | null) => !text || !other || text === other

/** Enough rentals to include this one, whatever other phones have rented since. */
const RECENT = 10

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
      // A response with a message means that no box is free, whichever of the codes that get here it has.
      const { msg } = response
      if (msg) throw refusal(msg, () => onFull(msg))
      await unwrap(response)
      return true
    },
    note: (rental) => rental,
    before: async () => idOf((await newest(1))[0]),
    readsOnOpen: true,
    /** A new rental of such a box in this group proves it. Another phone may have rented one in another group. */
    async find({ note: wanted, before, at }) {
      if (Date.now() - at > DOOR_CLOSES) return undefined
      const [group, rentals] = await Promise.all([unwrap(getEquipmentByNo({ equipmentNo })), newest(RECENT)])
      const known = rentals.findIndex((rental) => idOf(rental) === before)
      const isOne = ({ floor, position, number, cabinetType }: LockerOrder) =>
        mayBe(floor, group?.floor) &&
        mayBe(position, group?.position) &&
        ('number' in wanted ? number === wanted.number : String(cabinetType) === wanted.cabinetType)
      return rentals.slice(0, known < 0 ? RECENT : known).some(isOne) || undefined
    },
    // The fee is only due when the bag is taken out, but a second box has its own.
    costsAgain: true,
    done() {
      onRented?.()
      toPage('/pages/storagelocker/success', { query: { code: equipmentNo } })
    },
    said: `${equipmentNo}号柜门已开，请寄存`,
    isUrgent: true,
    look: { content: '柜门可能已开，请先到“我的寄存”查看', url: '/pages/storagelocker/order' },
  })
}
