import { findPlaces, isInCity, metres, nearestDoor, places, regionOf, type Place, type Point } from './city'

const FAR = 1500
const CLOSE = 60

const entry = ({ title, address, point }: Place) => ({
  title,
  address: `${Object.values(regionOf(point)).join('')}${address}`,
  location: point,
  ...regionOf(point),
})

/** What the service says of a point: its region, the words a person would use for it, and what is near. */
function describe(point: Point) {
  const near = places
    .filter((place) => metres(place.point, point) < FAR)
    .sort((a, b) => metres(a.point, point) - metres(b.point, point))
  const [closest] = near
  const door = nearestDoor(point)
  return {
    location: point,
    address_component: regionOf(point),
    formatted_addresses: {
      recommend:
        closest && metres(closest.point, point) < CLOSE ? `${closest.address} ${closest.title}` : door,
    },
    pois: near.map(entry),
  }
}

const NOTHING = { status: 347, message: '查询无结果' }

/** The map service: finds places by words, and words for places. */
export function mapResponse(path: string, query: Record<string, string>, key: string): object | undefined {
  if (query.key !== key) return { status: 311, message: 'key格式错误' }
  if (path === '/ws/place/v1/suggestion') return { status: 0, data: findPlaces(query.keyword).map(entry) }
  if (path !== '/ws/geocoder/v1/') return undefined
  if (query.address) {
    const [place] = findPlaces(query.address)
    return place ? { status: 0, result: describe(place.point) } : NOTHING
  }
  const [lat, lng] = query.location.split(',').map(Number)
  return isInCity({ lat, lng }) ? { status: 0, result: describe({ lat, lng }) } : NOTHING
}
