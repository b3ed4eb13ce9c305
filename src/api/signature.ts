import { requestConfig } from '@/config/request-settings'
import { hexOf, md5 } from '@/utils/md5'
import { pairsOf } from '@/utils/query'

/** The pairs of a query: those of the URL, overridden by those of the data. */
export type QueryRecord = Record<string, string>

const plainText = (value: unknown) => (value === null || value === undefined ? '' : String(value))

export function mergeQuery(url: string, data: unknown): QueryRecord {
  const [, ownQuery] = url.split('?')
  const merged = { ...(ownQuery ? pairsOf(ownQuery) : {}), ...(data && typeof data === 'object' ? data : {}) }
  return Object.fromEntries(Object.entries(merged).map(([key, value]) => [key, plainText(value)]))
}

/** The parameters as the server signs them too: sorted by key, nothing encoded. */
export const canonicalText = (query: QueryRecord) =>
  Object.keys(query)
    .sort()
    .map((key) => `${key}=${query[key]}`)
    .join('&')

/** A random version-4 UUID. `crypto.randomUUID` is missing when the app is tried over plain http from a phone. */
export function newRequestId() {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6] & 0x0f) | 0x40
  bytes[8] = (bytes[8] & 0x3f) | 0x80
  return hexOf(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

/** Headers that prove a request to come from the app: its time, an id of its own and the signature over both. */
export function signedHeaders(params: string) {
  const timestamp = String(Date.now())
  const requestId = newRequestId()
  const text = `timestamp=${timestamp}&requestId=${requestId}&params=${params}&securityKey=${requestConfig.signWord}`
  return { timestamp, requestId, sign: md5(text) }
}
