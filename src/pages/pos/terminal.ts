import type { Terminal } from '@/api/pos'
import type { Query } from '@/platform/pages'
import { getUrlParam } from '@/utils/query'

const KEYS = ['authKey', 'buildCode', 'entId', 'manaUnit', 'termNo'] as const

/** The till's name for the member. A link may contain any text in place of its number, so only numbers are shown. */
export const nameOf = ({ termNo = '' }: Terminal) =>
  /^[\w-]{1,20}$/.test(termNo) ? `收银机 ${termNo}` : '这台收银机'

/**
 * The till that a link names, and what it asks for. `q` is the whole scanned URL. Printed codes write the keys in small
 * letters, the app's own links don't.
 */
export function terminalOf(options: Query) {
  const { q } = options
  const read = (key: string) => (q ? getUrlParam(q, key) : options[key])
  const terminal: Terminal = Object.fromEntries(
    KEYS.map((key) => [key, read(key) ?? read(key.toLowerCase())]),
  )
  return { terminal, type: read('type') ?? '' }
}
