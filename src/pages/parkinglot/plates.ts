import { delcar, getcarlist, type Plate } from '@/api/parking'
import { succeeded } from '@/api/parts'
import { unwrap } from '@/api/request'
import { caller } from '@/app/car-park-caller'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader, type Loader } from '@/composables/loader'
import { listOf } from '@/utils/values'

/** The shortest plate; a new-energy car has one character more. */
export const PLATE_LENGTH = 7
export const CELLS = 8

export const isNewEnergy = (plate?: string) => plate?.length === CELLS

/** The plates that the member has bound. */
export function useBoundPlates(options?: LoadOptions) {
  const plates: Loader<Plate[]> = useLoader(async () => {
    const response = await getcarlist({ ...caller(), plateType: '' })
    // The service may say by another code that there are none. That is no failure, and the list stays as it is.
    return succeeded(response) ? listOf(response.data?.dataList) : (plates.data ?? [])
  }, options)

  /** Whether the plate is unbound now; the list then shows it. */
  async function unbind({ plateNo, plateType }: Plate) {
    try {
      const isUnbound = (await unwrap(delcar({ ...caller(), plateNo, plateType }))) === 'OK'
      if (isUnbound) plates.data = plates.data?.filter((plate) => plate.plateNo !== plateNo)
      return isUnbound
    } finally {
      // After a lost response the list says whether the plate is still bound.
      void plates.reload()
    }
  }

  return { plates, unbind }
}
