import { box, picture, text } from '../pictures/shapes'
import { EDGE, places, streets, type Point } from './city'

const TILE = 256

/** Where a point lies on a tile. */
function projection(zoom: number, x: number, y: number) {
  const world = TILE * 2 ** zoom
  return ({ lat, lng }: Point) => {
    const sine = Math.sin((lat * Math.PI) / 180)
    return {
      x: ((lng + 180) / 360) * world - x * TILE,
      y: (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * world - y * TILE,
    }
  }
}

const LAKE: Point[] = [
  { lat: 30.262, lng: 120.118 },
  { lat: 30.2605, lng: 120.1355 },
  { lat: 30.255, lng: 120.1425 },
  { lat: 30.248, lng: 120.1405 },
  { lat: 30.241, lng: 120.133 },
  { lat: 30.244, lng: 120.12 },
]
const RIVER: Point[] = [
  { lat: 30.3, lng: 120.205 },
  { lat: 30.27, lng: 120.189 },
  { lat: 30.245, lng: 120.187 },
  { lat: 30.222, lng: 120.165 },
  { lat: 30.21, lng: 120.12 },
  { lat: 30.198, lng: 120.122 },
  { lat: 30.21, lng: 120.17 },
  { lat: 30.24, lng: 120.199 },
  { lat: 30.268, lng: 120.2 },
  { lat: 30.298, lng: 120.217 },
]
const PARK: Point[] = [
  { lat: 30.2715, lng: 120.1785 },
  { lat: 30.2715, lng: 120.1855 },
  { lat: 30.261, lng: 120.1845 },
  { lat: 30.261, lng: 120.1785 },
]

/** How far the roads go on around the city: a map of all its stores shows that much. */
const FAR = 0.14
const AROUND = {
  north: EDGE.north + FAR,
  south: EDGE.south - FAR,
  west: EDGE.west - FAR,
  east: EDGE.east + FAR,
}
/** Degrees between two country roads, and between two lanes of the city. */
const ROADS = 0.0135
const LANES = 0.0017

const steps = (from: number, to: number, apart: number) =>
  Array.from({ length: Math.ceil((to - from) / apart) }, (_, index) => from + index * apart)

/** From here on a map has room for the names of streets, of places, and for the lanes. */
const STREET_NAMES = 15
const PLACE_NAMES = 16
const LANES_FROM = 17

/** One tile of a plain map. Whatever crosses its edge is drawn on its neighbour too, and clipped on both. */
export function drawTile(zoom: number, x: number, y: number): string {
  const at = projection(zoom, x, y)
  const area = (points: Point[], fill: string) =>
    `<polygon points="${points.map((point) => Object.values(at(point)).join()).join(' ')}" fill="${fill}"/>`
  const line = (from: Point, to: Point, width: number) => {
    const [a, b] = [at(from), at(to)]
    return `<line x1="${a.x}" y1="${a.y}" x2="${b.x}" y2="${b.y}" stroke="#fff" stroke-width="${width}"/>`
  }
  const scale = 2 ** (zoom - 16)

  const roads = streets.map(({ lat, lng, wide }) =>
    line(
      { lat: lat ?? EDGE.north, lng: lng ?? EDGE.west },
      { lat: lat ?? EDGE.south, lng: lng ?? EDGE.east },
      Math.max(1, (wide ? 22 : 13) * scale),
    ),
  )
  const grid = ({ north, south, west, east }: typeof EDGE, apart: number, width: number) => [
    ...steps(south, north, apart).map((lat) => line({ lat, lng: west }, { lat, lng: east }, width)),
    ...steps(west, east, apart).map((lng) => line({ lat: north, lng }, { lat: south, lng }, width)),
  ]
  const names = streets.flatMap(({ name, lat, lng }) =>
    [0.17, 0.42, 0.67, 0.92].map((along) => {
      const point = at({
        lat: lat ?? EDGE.north + (EDGE.south - EDGE.north) * along,
        lng: lng ?? EDGE.west + (EDGE.east - EDGE.west) * along,
      })
      return text(name, point.x, point.y + 4, { size: 11, colour: '#85858f', anchor: 'middle' })
    }),
  )
  const signs = places.map(({ title, point }) => {
    const { x: left, y: top } = at(point)
    return (
      `<circle cx="${left}" cy="${top}" r="3.5" fill="#a07a56"/>` +
      text(title, left, top - 8, { size: 11, colour: '#7f5d3d', anchor: 'middle' })
    )
  })

  return picture(
    TILE,
    TILE,
    box(0, 0, TILE, TILE, '#f1efea'),
    ...grid(AROUND, ROADS, Math.max(1, 9 * scale)),
    ...(zoom >= LANES_FROM ? grid(EDGE, LANES, 5 * scale) : []),
    area(LAKE, '#bcdcee'),
    area(RIVER, '#bcdcee'),
    area(PARK, '#d3e8cc'),
    ...roads,
    ...(zoom >= STREET_NAMES ? names : []),
    ...(zoom >= PLACE_NAMES ? signs : []),
  )
}
