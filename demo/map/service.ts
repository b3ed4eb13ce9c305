import {
  CITY,
  findPlaces,
  isInCity,
  metres,
  nearestDoor,
  places,
  regionOf,
  type Place,
  type Point,
} from './city'

const FAR = 1500
const CLOSE = 60

/** A station's address only names its lines. */
const entry = ({ title, address, point }: Place) => ({
  title,
  address: title.endsWith('地铁站') ? '地铁 2 号线' : `${Object.values(regionOf(point)).join('')}${address}`,
  location: point,
})

/** What the service says of a point: its region, the words a person would use for it, and what is near. */
function describe(point: Point) {
  const near = places
    .filter((place) => metres(place.point, point) < FAR)
    .sort((a, b) => metres(a.point, point) - metres(b.point, point))
  const [closest] = near
  const door = nearestDoor(point)
  const region = regionOf(point)
  return {
    location: point,
    address: `${Object.values(region).join('')}${door}`,
    address_component: { nation: '中国', ...region, street: door.split(' ')[0], street_number: door },
    formatted_addresses: {
      recommend:
        closest && metres(closest.point, point) < CLOSE ? `${closest.address} ${closest.title}` : door,
    },
    pois: near.map(entry),
  }
}

const NOTHING = { status: 347, message: '查询无结果' }

/** How exactly an address was found: its street, or its door. */
const LEVELS = { street: 7, door: 9 }

/**
 * Where an address is, which must name a city. Its region has another name here than that of a point. Real maps know nearly
 * every street, so one that isn't in this city is found all the same: otherwise nobody could order to their own address.
 */
function locate(address: string) {
  if (!address.includes('市')) return { status: 348, message: '参数错误' }
  const [place] = findPlaces(address)
  const point = place?.point ?? places[0].point
  const level = place ? LEVELS.door : LEVELS.street
  return { status: 0, result: { location: point, address_components: regionOf(point), level } }
}

/** In bytes of UTF-8, three for a Chinese character. */
const LONGEST_KEYWORD = 96

/** Some other city's place of the same name. Only the stores' names are unique. */
const namesake = ({ title }: Place) => ({
  title,
  address: `北京市朝阳区${title}`,
  location: { lat: 39.9219, lng: 116.4436 },
})

/** Places by a few words: of the whole country, unless a city is named. */
function suggest(keyword: string, region?: string) {
  if (new TextEncoder().encode(keyword).length > LONGEST_KEYWORD)
    return { status: 330, message: '参数长度错误' }
  const found = findPlaces(keyword)
  const isLocal = region === CITY || keyword.includes(CITY)
  const elsewhere = isLocal ? [] : found.filter(({ title }) => !title.startsWith('青禾百货')).map(namesake)
  return { status: 0, data: [...elsewhere, ...found.map(entry)] }
}

/** The map service: finds places by words, and words for places. */
export function mapResponse(path: string, query: Record<string, string>, key: string): object | undefined {
  if (query.key !== key) return { status: 311, message: 'key格式错误' }
  if (path === '/ws/place/v1/suggestion') return suggest(query.keyword, query.region)
  if (path !== '/ws/geocoder/v1/') return undefined
  if (query.address) return locate(query.address)
  const [lat, lng] = query.location.split(',').map(Number)
  return isInCity({ lat, lng }) ? { status: 0, result: describe({ lat, lng }) } : NOTHING
}
