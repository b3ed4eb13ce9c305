/* A small city on a grid, for maps and addresses: its places lie where they would on a real map, in GCJ-02. */

export interface Point {
  lat: number
  lng: number
}

interface Street {
  name: string
  /** East to west at one latitude, or north to south at one longitude. */
  lat?: number
  lng?: number
  wide?: boolean
}

export const EDGE = { north: 30.281, south: 30.2395, west: 120.1345, east: 120.187 }

export const streets: Street[] = [
  { name: '北苑路', lat: 30.2735 },
  { name: '文汇街', lat: 30.2665 },
  { name: '青禾路', lat: 30.2592, wide: true },
  { name: '望湖路', lat: 30.2525 },
  { name: '桂雨街', lat: 30.2455 },
  { name: '银杏路', lng: 120.1455 },
  { name: '柳浪街', lng: 120.1535 },
  { name: '中河大道', lng: 120.1615, wide: true },
  { name: '梧桐街', lng: 120.1695 },
  { name: '江滨路', lng: 120.1775 },
]

/** A door every so many degrees, about ten metres. */
const DOOR = 0.0001

/** Where a door stands, counted from the street's northern or western end. */
function doorAt({ lat, lng }: Street, number: number): Point {
  const along = Math.min(number, 400) * DOOR
  return { lat: lat ?? EDGE.north - along, lng: lng ?? EDGE.west + along }
}

const street = (name: string) => streets.find((each) => each.name === name)!

export interface Place {
  title: string
  address: string
  point: Point
}

const place = (title: string, streetName: string, number: number): Place => ({
  title,
  address: `${streetName} ${number} 号`,
  point: doorAt(street(streetName), number),
})

export const places: Place[] = [
  place('青禾百货总店', '青禾路', 268),
  place('青禾百货北苑店', '北苑路', 150),
  place('青禾百货江滨店', '江滨路', 286),
  place('中河地铁站', '中河大道', 212),
  place('柳浪小区', '柳浪街', 96),
  place('银杏花园', '银杏路', 130),
  place('桂雨新村', '桂雨街', 215),
  place('望湖酒店', '望湖路', 76),
  place('市图书馆', '文汇街', 188),
  place('第一人民医院', '梧桐街', 164),
  place('文汇小学', '文汇街', 322),
  place('江滨体育公园', '江滨路', 120),
  place('梧桐里写字楼', '梧桐街', 248),
  place('北苑菜场', '北苑路', 318),
]

const PROVINCE = '浙江省'
export const CITY = '杭州市'

const districtOf = ({ lat, lng }: Point) => {
  if (lng < 120.1495) return '西湖区'
  return lat > 30.263 ? '拱墅区' : '上城区'
}

export const regionOf = (point: Point) => ({ province: PROVINCE, city: CITY, district: districtOf(point) })

/** Metres, near enough within a city. */
export const metres = (a: Point, b: Point) => Math.hypot((a.lat - b.lat) * 111_000, (a.lng - b.lng) * 96_000)

export const isInCity = ({ lat, lng }: Point) =>
  lat < EDGE.north && lat > EDGE.south && lng > EDGE.west && lng < EDGE.east

/** The door next to a point. */
export function nearestDoor(point: Point) {
  const away = ({ lat, lng }: Street) => metres(point, { lat: lat ?? point.lat, lng: lng ?? point.lng })
  const nearest = streets.reduce((best, each) => (away(each) < away(best) ? each : best))
  const along = nearest.lat ? point.lng - EDGE.west : EDGE.north - point.lat
  return `${nearest.name} ${Math.max(1, Math.round(along / DOOR))} 号`
}

/** The places that a text may mean: those whose name or address it is part of, or the door that it names. */
export function findPlaces(text: string): Place[] {
  const wanted = text.replace(/\s/g, '')
  if (!wanted) return []
  const found = places.filter(({ title, address }) => {
    const door = address.replace(/\s/g, '')
    return title.includes(wanted) || door.includes(wanted) || wanted.includes(title) || wanted.endsWith(door)
  })
  if (found.length) return found
  const named = streets.find(({ name }) => wanted.includes(name))
  if (!named) return []
  const number = Number(/^\d+/.exec(wanted.split(named.name)[1])?.[0] ?? 200)
  return [
    {
      title: `${named.name} ${number} 号`,
      address: `${named.name} ${number} 号`,
      point: doorAt(named, number),
    },
  ]
}
