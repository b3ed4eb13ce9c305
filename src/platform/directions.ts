import type { Position } from './location'
import { openScheme } from './outside'
import { system } from './system'

/** Only phones have a map app to hand a place to. */
export const hasMapApp = system.platform !== 'other'

/** Opens the phone's map app at a place, from where the user finds the way. The country's map apps take GCJ-02. */
export function openDirections({ latitude, longitude }: Position, name: string) {
  const position = `${latitude},${longitude}`
  // Android reads the name from between brackets.
  const label = encodeURIComponent(name.replace(/[()]/g, ' '))
  openScheme(
    system.platform === 'ios'
      ? `maps://?ll=${position}&q=${label}`
      : `geo:${position}?q=${position}(${label})`,
  )
}
