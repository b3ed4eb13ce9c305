import { readStorage, writeStorage } from '@/platform/storage'

/*
 * Data that one page hands to the next, where it is too long or too private for the URL. The URL holds only the name of
 * its record. So several such pages can be open, and each finds its own data after a reload or a new sign-in.
 */

/** How many records are kept: more than there can be open pages. */
const MOST = 20

/** By name, the newest last. */
const readAll = () => readStorage('handOvers') ?? {}
const writeAll = (records: Record<string, unknown>) =>
  writeStorage('handOvers', Object.fromEntries(Object.entries(records).slice(-MOST)))

/** The records of one kind of page. */
export function handOvers<Value>(kind: string) {
  const keyOf = (name: string) => `${kind} ${name}`
  const write = (name: string, value: Value | undefined) => writeAll({ ...readAll(), [keyOf(name)]: value })
  return {
    /** Returns the record's name, for the address of the page that is about to open. */
    add(value: Value) {
      const name = Date.now().toString(36)
      write(name, value)
      return name
    },
    read: (name = '') => readAll()[keyOf(name)] as Value | undefined,
    write,
    /** Removes a record whose page has done its part. */
    forget: (name = '') => write(name, undefined),
  }
}
