import { delcar, getcarlist, type Plate } from '@/api/parking'
import { unwrap } from '@/api/request'
import { caller } from '@/app/car-park-caller'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'
import { listOf } from '@/utils/values'

/** The shortest plate; a new-energy car has one character more. */
export const PLATE_LENGTH = 7
export const CELLS = 8

export const isNewEnergy = (plate?: string) => plate?.length === CELLS

/** The plates that the member has bound. */
export function useBoundPlates(options?: LoadOptions) {
  const plates = useLoader(
    async () => listOf((await unwrap(getcarlist({ ...caller(), plateType: '' })))?.dataList),
    options,
  )

  /** Whether the plate is unbound now; the list then shows it. */
  async function unbind({ plateNo, plateType }: Plate) {
    try {
      return (await unwrap(delcar({ ...caller(), plateNo, plateType }))) === 'OK'
    } finally {
      // After a lost response the list says whether the plate is still bound.
      void plates.reload()
    }
  }

  return { plates, unbind }
}
