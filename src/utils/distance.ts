const EARTH_RADIUS = 6371e3
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Metres between two points along the earth's surface. */
export function calculateDistance(lat1: number, lng1: number, lat2: number, lng2: number) {
  const up = Math.sin(radians(lat2 - lat1) / 2)
  const aside = Math.sin(radians(lng2 - lng1) / 2)
  const a = up ** 2 + Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * aside ** 2
  return 2 * Math.asin(Math.sqrt(a)) * EARTH_RADIUS
}

interface Place {
  latitude?: number | string | null
  longitude?: number | string | null
  distance?: number
}

const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''

/** Writes its distance to every place that has coordinates, and returns the nearest: the first of equals. */
export function getNearestDistance<Entry extends Place>(
  lat: number | string,
  lng: number | string,
  list: Entry[] | null | undefined,
): Entry | undefined {
  let nearest: Entry | undefined
  for (const place of list ?? []) {
    if (!isSet(place.latitude) || !isSet(place.longitude)) continue
    place.distance = calculateDistance(
      Number(lat),
      Number(lng),
      Number(place.latitude),
      Number(place.longitude),
    )
    if (!nearest || place.distance < nearest.distance!) nearest = place
  }
  return nearest
}
