import { readStorage, writeStorage } from '@/platform/storage'

/*
 * Data that one page hands to the next, where it is too long or too private for the URL. The URL holds only the name of
 * its record. So several such pages can be open, and each finds its own data after a reload or a new sign-in.
 */

/** How many records are kept: more than there can be open pages. */
const MOST = 20

/** Pairs of a record's name and the record, the newest last. */
const readAll = () => Object.entries(readStorage('handOvers') ?? {})
const writeAll = (records: [string, unknown][]) =>
  writeStorage('handOvers', Object.fromEntries(records.slice(-MOST)))

/** The records of one kind of page. */
export function handOvers<Value>(kind: string) {
  const keyOf = (name: string) => `${kind} ${name}`
  const find = (name: string) => readAll().find(([key]) => key === keyOf(name))?.[1] as Value | undefined

  function write(name: string, value: Value | undefined) {
    const others = readAll().filter(([key]) => key !== keyOf(name))
    writeAll(value === undefined ? others : [...others, [keyOf(name), value]])
  }

  /** The name under which the same is stored already. */
  function nameOf(value: Value) {
    const text = JSON.stringify(value)
    const known = readAll().find(
      ([key, stored]) => key.startsWith(keyOf('')) && JSON.stringify(stored) === text,
    )
    return known?.[0].slice(keyOf('').length)
  }

  return {
    /**
     * Returns the record's name, for the address of the page that is about to open. The same record keeps its name: what
     * was typed for it is found by that address.
     */
    add(value: Value) {
      const name = nameOf(value) ?? Date.now().toString(36)
      write(name, value)
      return name
    },
    read: (name = '') => find(name),
    write,
    /** Removes a record whose page has done its part. */
    forget: (name = '') => write(name, undefined),
  }
}
