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

function readText(key: string): string | null {
  if (refused.has(key)) return refused.get(key)!
  try {
    return localStorage.getItem(PREFIX + key)
  } catch {
    return null
  }
}

export function keepText(key: string, text: string) {
  try {
    localStorage.setItem(PREFIX + key, text)
    refused.delete(key)
  } catch {
    refused.set(key, text)
    // The next run must not take the older value for the last one.
    dropText(key)
  }
}

function dropText(key: string) {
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

function storedKeys(): string[] {
  try {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(PREFIX))
      .map((key) => key.slice(PREFIX.length))
  } catch {
    return []
  }
}

export function clearStorage() {
  for (const key of new Set([...storedKeys(), ...refused.keys()])) removeStorage(key as RecordKey)
}

/** Texts that outlive a reload, but not the browser's tab or the app's run. */
export function readUntilClosed(key: string): string[] {
  try {
    return JSON.parse(sessionStorage.getItem(PREFIX + key) ?? '[]') as string[]
  } catch {
    return []
  }
}

export function keepUntilClosed(key: string, texts: string[]) {
  try {
    sessionStorage.setItem(PREFIX + key, JSON.stringify(texts))
  } catch {
    // Where it is full or switched off, a reload forgets them.
  }
}
