import type { RecordKey, StoredRecord } from '@/store/stored-records'
import { isNative, nativePlugin, fireAndForget } from './native'

const PREFIX = 'shop.'
/** A marker in the web view's storage. When it is missing, iOS has cleared the storage. */
const KEPT = 'shop-kept'

interface Preferences {
  keys(): Promise<{ keys: string[] }>
  get(options: { key: string }): Promise<{ value: string | null }>
  set(options: { key: string; value: string }): Promise<void>
  remove(options: { key: string }): Promise<void>
}

const copy = nativePlugin<Preferences>('Preferences')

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

function keepText(key: string, text: string) {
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
  fireAndForget(copy?.set({ key: PREFIX + key, value: text }))
}

export function removeStorage(key: RecordKey) {
  refused.delete(key)
  dropText(key)
  fireAndForget(copy?.remove({ key: PREFIX + key }))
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
