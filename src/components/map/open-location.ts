import { geocode, searchPlaces } from '@/api/map-service'
import type { Amount } from '@/api/records/result'
import { holdLoading } from '@/platform/dialogs'
import { showOverPage } from '@/platform/over-page'
import { topPage } from '@/platform/pages'
import { hasPosition } from './markers'

export interface PlaceToOpen {
  name?: string
  address?: string
  /** In GCJ-02. Without a position, the address is searched for. */
  latitude?: Amount
  longitude?: Amount
  /** The map's zoom level. */
  scale?: number
}

async function positionOf(place: PlaceToOpen) {
  if (hasPosition(place)) return place
  if (!place.address) return undefined
  const [hit] = await searchPlaces(place.address).catch(() => [])
  if (hit) return hit
  // A search takes only a few words, so a long address is located as a whole. The middle of its street would mislead.
  const found = await geocode(place.address).catch(() => undefined)
  return found?.isExact ? found : undefined
}

/** Shows a place on a full-screen map. Resolves with false when it was not found, or the user has left the page. */
export async function openLocation(place: PlaceToOpen): Promise<boolean> {
  const page = topPage.value
  const found = await positionOf(place).finally(holdLoading())
  if (!found || page !== topPage.value) return false
  return showOverPage(() => import('./LocationView.vue'), {
    position: { latitude: Number(found.latitude), longitude: Number(found.longitude) },
    name: place.name || place.address || '位置',
    address: place.address,
    scale: place.scale,
  })
}
