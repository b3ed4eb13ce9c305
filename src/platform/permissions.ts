import { nativePlugin, phonePlugin, fireAndForget } from './native'

export type Permission = 'camera' | 'photos'
/** "refused" can be asked for again; "barred" only the phone's settings change. */
export type PermissionState = 'held' | 'refused' | 'barred'

type Answer = Record<Permission, string>

interface CameraPlugin {
  checkPermissions(): Promise<Answer>
  requestPermissions(asked: { permissions: Permission[] }): Promise<Answer>
}

interface SettingsPlugin {
  openAndroid(screen: { option: 'application_details' }): Promise<unknown>
}

const STATES: Partial<Record<string, PermissionState>> = {
  granted: 'held',
  limited: 'held',
  denied: 'barred',
}

/** A browser asks by itself, when the camera is used. */
export async function holdsPermission(permission: Permission) {
  const plugin = nativePlugin<CameraPlugin>('Camera')
  return !plugin || STATES[(await plugin.checkPermissions())[permission]] === 'held'
}

/** Requests all of these permissions, and returns the resulting state of the first. */
export async function askForPermissions(permissions: Permission[]): Promise<PermissionState> {
  const answer = await nativePlugin<CameraPlugin>('Camera')?.requestPermissions({ permissions })
  return answer ? (STATES[answer[permissions[0]]] ?? 'refused') : 'held'
}

/** The app's own page of Android's settings. */
export const openAppSettings = () =>
  fireAndForget(phonePlugin<SettingsPlugin>('NativeSettings').openAndroid({ option: 'application_details' }))
