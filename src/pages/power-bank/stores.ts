import type { PowerStore } from '@/api/power-bank'
import { hasPosition } from '@/components/map/markers'
import { appConfig } from '@/config/settings'
import { calculateDistance } from '@/utils/distance'
import marker from './pictures/marker.svg'

/** A map marker for each store with a position, numbered by its index: stores have longer ids than a number holds. */
export const markersOf = (stores: PowerStore[], always = false) =>
  stores.filter(hasPosition).map((store, id) => ({
    id,
    store,
    latitude: Number(store.latitude),
    longitude: Number(store.longitude),
    width: 30,
    height: 30,
    iconPath: marker,
    callout: { content: store.name ?? '', always, dark: true },
  }))

export type StoreMarker = ReturnType<typeof markersOf>[number]

/** The farthest store decides how near the map can be. */
const ZOOMS: [metres: number, zoom: number][] = [
  [20_000, 9],
  [10_000, 10],
  [5000, 11],
  [2000, 12],
  [1000, 13],
  [500, 14],
  [200, 15],
  [100, 16],
  [50, 17],
  [20, 18],
]
const ONE_STORE = 16

export function zoomFor(markers: StoreMarker[]) {
  const { latitude, longitude } = appConfig.mapCentre
  const farthest = Math.max(
    ...markers.map((marker) =>
      calculateDistance(Number(latitude), Number(longitude), marker.latitude, marker.longitude),
    ),
  )
  return ZOOMS.find(([metres]) => farthest > metres)?.[1] ?? ONE_STORE
}
