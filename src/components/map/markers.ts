import type { Amount } from '@/api/records/result'

export interface MapMarker {
  id: number
  latitude: Amount
  longitude: Amount
  /** Its bottom is anchored at the position. */
  iconPath: string
  width: number
  height: number
  /** Text above the marker: shown at its tap, or always. */
  callout?: { content: string; always?: boolean; dark?: boolean }
  draggable?: boolean
}

/** Coordinates in China are above 0; anything else means that there is no position. */
export const hasPosition = ({ latitude, longitude }: { latitude?: Amount; longitude?: Amount }) =>
  Number(latitude) > 0 && Number(longitude) > 0
