import { currentOwner, findKept, forgetKept, keep, ownRecords } from './kept'

/*
 * Data that one page hands to the next, where it is too long or too private for the URL. The URL holds only the name of
 * its record. So several such pages can be open, and each finds its own data after a reload or a new sign-in.
 */

/** The records of one kind of page. A reload forgets those that are `isSecret`, since they must not be stored. */
export function handOvers<Value>(kind: string, { isSecret = false } = {}) {
  const keyOf = (name: string) => `${kind} ${name}`

  /** The user's own, by their names. */
  const readAll = () =>
    ownRecords(keyOf('')).map(({ key, value }) => [key.slice(keyOf('').length), value as Value] as const)

  const write = (name: string, value: Value) =>
    keep({ key: keyOf(name), owner: currentOwner(), value, isSecret })

  return {
    /**
     * Returns the record's name, for the address of the page that is about to open. The same record keeps its name: what
     * was typed for it is found by that address.
     */
    add(value: Value) {
      const text = JSON.stringify(value)
      const known = readAll().find(([, kept]) => JSON.stringify(kept) === text)
      const name = known?.[0] ?? Date.now().toString(36)
      write(name, value)
      return name
    },
    read: (name = '') => findKept(keyOf(name)) as Value | undefined,
    readAll,
    write,
    /** Removes a record whose page has done its part. */
    forget: (name = '') => forgetKept(keyOf(name)),
  }
}
