import { readStorage, writeStorage } from './storage'

/** Identifies this installation of the app. It is random, and made when it is first asked for. */
export function getDeviceId() {
  const stored = readStorage('device_id')
  if (stored) return stored
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const id = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  writeStorage('device_id', id)
  return id
}
