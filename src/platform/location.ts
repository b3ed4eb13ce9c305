import gcoord from 'gcoord'
import { fireAndForget, nativePlugin } from './native'
import { system } from './system'

export interface Position {
  latitude: number
  longitude: number
}

interface GeolocationPlugin {
  checkPermissions(): Promise<{ location: string }>
  requestPermissions(): Promise<{ location: string }>
  getCurrentPosition(options: PositionOptions): Promise<{ coords: Position }>
  clearWatch(watch: { id: string }): Promise<void>
}

const plugin = nativePlugin<GeolocationPlugin>('Geolocation')

const TIMEOUT = 10_000
/** A position this recent is still good enough. */
const RECENT = 30_000
const OPTIONS: PositionOptions = { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: RECENT }

const browserPosition = (options: PositionOptions) =>
  new Promise<{ coords: Position }>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )

/**
 * On Android the plug-in asks Google's services, and a phone without them shows an error of Google's each time. The web
 * view asks the phone itself.
 */
async function currentPosition() {
  if (!plugin) return browserPosition(OPTIONS)
  if (system.platform === 'android') {
    // Rejects where the phone's location is switched off. The web view would wait for it until the timeout.
    await plugin.checkPermissions()
    return browserPosition(OPTIONS)
  }
  return plugin.getCurrentPosition(OPTIONS).catch((error: unknown) => {
    // After a position that wasn't found, the plug-in answers no more until a watch is cleared, even one that never was.
    fireAndForget(plugin.clearWatch({ id: '' }))
    throw error
  })
}

/** Whether the app may already ask where the phone is. */
export async function isLocationAllowed(): Promise<boolean> {
  try {
    if (plugin) return (await plugin.checkPermissions()).location === 'granted'
    return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted'
  } catch {
    return false
  }
}

/** Asks the user for the permission; returns whether they gave it. A browser asks only when the position is read. */
export async function askForLocation(): Promise<boolean> {
  try {
    if (plugin) return (await plugin.requestPermissions()).location === 'granted'
    await browserPosition({ timeout: TIMEOUT, maximumAge: Infinity })
    return true
  } catch {
    return false
  }
}

/**
 * Gets the position, or rejects. Phones report it in WGS-84, while maps and addresses of the
 * country use GCJ-02, up to 700 m away.
 */
export async function getLocation(): Promise<Position> {
  const { coords } = await currentPosition()
  const [longitude, latitude] = gcoord.transform(
    [coords.longitude, coords.latitude],
    gcoord.WGS84,
    gcoord.GCJ02,
  )
  return { latitude, longitude }
}
