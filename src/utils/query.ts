import { decode } from '@/platform/pages/url'

/**
 * The value of a key in a text of `key=value` pairs joined by "&": everything after the pair's first "=", not
 * decoded; the last pair of a key wins. A first argument that is no text gives an empty record, which callers
 * take for a value.
 */
export function UrlParamHash(text: unknown, key: string) {
  if (typeof text !== 'string') return {}
  return pairsOf(text)[key]
}

/** The pairs of a query text, as written; a piece without "=" has no value. */
export function pairsOf(text: string): Record<string, string | undefined> {
  const pairs: Record<string, string | undefined> = {}
  for (const piece of text.split('&')) {
    const [name, ...value] = piece.split('=')
    pairs[name] = value.length ? value.join('=') : undefined
  }
  return pairs
}

/** The decoded value of a query parameter of a whole URL, or of a bare query text. */
export function getUrlParam(text: string, key: string): string | undefined {
  const [query] = text.slice(text.indexOf('?') + 1).split('#')
  const value = pairsOf(query)[key]
  return value === undefined ? undefined : decode(value)
}
