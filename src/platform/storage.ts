import type { RecordKey, StoredRecord } from '@/store/stored-records'

export const PREFIX = 'shop.'

/** A marker in a phone's storage. When it is missing, iOS may have cleared the storage. */
export const KEPT = 'shop-kept'

/** False on a phone whose records must be brought back first. */
export function isStorageWhole() {
  try {
    return !('Capacitor' in globalThis) || localStorage.getItem(KEPT) !== null
  } catch {
    return false
  }
}

/** Hears of each change, with `null` for a record that is gone; the phone's copy listens. */
export const storageHooks = { changed: (_key: string, _text: string | null) => {} }

/** Values that the storage refused (it is full or disabled), kept for the rest of this run. */
const refused = new Map<string, string>()
/**
 * Keeps refused values in `sessionStorage`, for a reload: other pages of the host may have filled `localStorage`, but not
 * that. The prefix sets them apart from what is only kept until the tab closes.
 */
const OVERFLOW = 'shop-overflow.'

function inSession<Result>(use: (storage: Storage) => Result) {
  try {
    return use(sessionStorage)
  } catch {
    return undefined
  }
}

function readText(key: string): string | null {
  if (refused.has(key)) return refused.get(key)!
  try {
    const text = localStorage.getItem(PREFIX + key)
    if (text !== null) return text
  } catch {
    // It is switched off.
  }
  return inSession((storage) => storage.getItem(OVERFLOW + key)) ?? null
}

export function keepText(key: string, text: string) {
  try {
    localStorage.setItem(PREFIX + key, text)
    refused.delete(key)
    inSession((storage) => storage.removeItem(OVERFLOW + key))
  } catch {
    refused.set(key, text)
    // The next run must not take the older value for the last one.
    dropText(key)
    inSession((storage) => storage.setItem(OVERFLOW + key, text))
  }
}

function dropText(key: string) {
  inSession((storage) => storage.removeItem(OVERFLOW + key))
  try {
    localStorage.removeItem(PREFIX + key)
  } catch {
    // Nothing is stored where storage is switched off.
  }
}

/** The value stored under the key; undefined when there is none or it can no longer be read. */
export function readStorage<Key extends RecordKey>(key: Key): StoredRecord<Key> | undefined {
  const text = readText(key)
  if (text === null) return undefined
  try {
    return (JSON.parse(text) as StoredRecord<Key> | null) ?? undefined
  } catch {
    return undefined
  }
}

export function writeStorage<Key extends RecordKey>(key: Key, value: StoredRecord<Key> | null | undefined) {
  if (value === undefined) return removeStorage(key)
  const text = JSON.stringify(value)
  keepText(key, text)
  storageHooks.changed(PREFIX + key, text)
}

export function removeStorage(key: RecordKey) {
  refused.delete(key)
  dropText(key)
  storageHooks.changed(PREFIX + key, null)
}

const keysIn = (storage: Storage, prefix: string) =>
  Object.keys(storage)
    .filter((key) => key.startsWith(prefix))
    .map((key) => key.slice(prefix.length))

function storedKeys(): string[] {
  try {
    return keysIn(localStorage, PREFIX)
  } catch {
    return []
  }
}

export function clearStorage() {
  const overflow = inSession((storage) => keysIn(storage, OVERFLOW)) ?? []
  for (const key of new Set([...storedKeys(), ...overflow, ...refused.keys()]))
    removeStorage(key as RecordKey)
}

/** Reports when another tab of the browser changes the record. */
export const onChangedElsewhere = (key: RecordKey, notify: () => void) =>
  globalThis.addEventListener?.('storage', (event) => event.key === PREFIX + key && notify())

/** Values that outlive a reload, but not the browser's tab or the app's run. */
export function readUntilClosed<Value = string>(key: string): Value[] {
  try {
    const values: unknown = JSON.parse(sessionStorage.getItem(PREFIX + key) ?? '[]')
    return Array.isArray(values) ? values : []
  } catch {
    return []
  }
}

/** Returns false where the storage is full or switched off: a reload then finds the values from before. */
export function keepUntilClosed(key: string, values: unknown[]) {
  try {
    sessionStorage.setItem(PREFIX + key, JSON.stringify(values))
    return true
  } catch {
    return false
  }
}
