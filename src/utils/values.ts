import type { Flag } from '@/api/records/design'
import type { Amount } from '@/api/records/result'

/* Readers for the backend's loosely typed values: numbers may come as texts, and anything may be missing. */

/** Whether a flag is 1, "1" or true. */
export const isOn = (flag: Flag | boolean | null | undefined) => Number(flag) === 1
/** For flags that are on by default: only 0 and "0" are off, a missing flag is not. */
export const isOff = (flag: Flag | null | undefined) => String(flag) === '0'

/** A number, ignoring a unit behind it ("12px"); 0 for anything else. */
export const numberOf = (text: number | string | null | undefined) => parseFloat(String(text)) || 0

/** In place of a figure that has not arrived, where a zero would look like an answer. */
export const UNKNOWN = '--'

/** A figure of a record that may not have arrived; without the figure it is 0. */
export const figureOf = (record: unknown, figure: Amount | null | undefined) =>
  record ? figure || 0 : UNKNOWN

/** A list without its null entries; an empty list for anything else. */
export const listOf = <Entry>(list: Entry[] | null | undefined): Entry[] =>
  Array.isArray(list) ? list.filter((entry) => entry !== null && entry !== undefined) : []

/** The entries of a list (newest first) that are newer than all known ones. Others may just have moved up. */
export function newSince<Entry extends { id?: unknown }>(known: string[], list: Entry[]) {
  const newestKnown = list.findIndex(({ id }) => known.includes(String(id)))
  return newestKnown < 0 ? list : list.slice(0, newestKnown)
}

/** How often the entry is in the list. */
export const occurrences = <Entry>(entry: Entry, list: Entry[]) =>
  list.filter((other) => other === entry).length

/**
 * The record or list in a JSON text. Never throws: a missing or damaged text, or one that holds only a plain value,
 * gives undefined. A record that is parsed already is returned as it is.
 */
export function parseJson<Value extends object = Record<string, unknown>>(text: unknown): Value | undefined {
  try {
    const value: unknown = typeof text === 'string' ? JSON.parse(text) : text
    return value && typeof value === 'object' ? (value as Value) : undefined
  } catch {
    return undefined
  }
}
