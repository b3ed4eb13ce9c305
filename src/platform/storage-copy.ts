import { isNative, nativePlugin, fireAndForget } from './native'
import { keepText, KEPT, PREFIX, storageHooks } from './storage'

interface Preferences {
  keys(): Promise<{ keys: string[] }>
  get(options: { key: string }): Promise<{ value: string | null }>
  set(options: { key: string; value: string }): Promise<void>
  remove(options: { key: string }): Promise<void>
}

const copy = nativePlugin<Preferences>('Preferences')
if (copy) {
  storageHooks.changed = (key, value) =>
    fireAndForget(value === null ? copy.remove({ key }) : copy.set({ key, value }))
}

/** Before the app starts on a phone: brings back what the system cleared since the last run. */
export async function restoreStorage() {
  if (!isNative || !copy) return
  try {
    if (localStorage.getItem(KEPT)) return
    const { keys } = await copy.keys()
    for (const key of keys.filter((name) => name.startsWith(PREFIX))) {
      const { value } = await copy.get({ key })
      if (value !== null) keepText(key.slice(PREFIX.length), value)
    }
    localStorage.setItem(KEPT, '1')
  } catch {
    // The app starts as a fresh install would.
  }
}
