import { ref } from 'vue'
import { getLockerequipmentPage, getStoreinfoPage, type LockerStore } from '@/api/lockers'
import { unwrap } from '@/api/request'
import { useLocationPermission } from '@/components/map/locating'
import { usePagedList } from '@/composables/paged-list'
import { getLocation } from '@/platform/location'
import { getNearestDistance } from '@/utils/distance'

/** Metres. A shopper who is farther away is in none of the stores. */
const REACH = 200

/** The groups of the store in which the phone is. `restart` looks for the store anew. */
export function useNearbyGroups() {
  const { asking, mayLocate } = useLocationPermission()
  /** Whether the phone has no position, so that nothing is known about groups nearby. */
  const hasNoPosition = ref(false)
  let store: LockerStore | undefined

  async function findNearestStore() {
    const page = await unwrap(getStoreinfoPage({ current: 1, size: 10 }))
    const position = (await mayLocate()) && (await getLocation().catch(() => undefined))
    hasNoPosition.value = !position
    if (!position) return undefined
    const nearest = getNearestDistance(position.latitude, position.longitude, page?.records)
    return nearest && nearest.distance! <= REACH ? nearest : undefined
  }

  const groups = usePagedList(
    async ({ current, size }) => {
      if (current === 1) store = await findNearestStore()
      return store && unwrap(getLockerequipmentPage({ storeCode: store.storeCode, current, size }))
    },
    { loadOn: 'demand', keyOf: ({ equipmentNo }) => equipmentNo },
  )

  return { groups, asking, hasNoPosition }
}
