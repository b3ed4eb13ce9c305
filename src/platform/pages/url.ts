/** A page's query as its hooks receive it: decoded once, here. */
export type Query = Record<string, string>

export interface Address {
  /** As the page stack reports it: no leading slash, no query. */
  route: string
  query: Query
  /** As it was asked for, with a leading slash. */
  fullPath: string
}

/** A text that can't be decoded counts as it stands. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function parseAddress(url: string): Address {
  const fullPath = url.startsWith('/') ? url : `/${url}`
  const [path, ...rest] = fullPath.split('?')
  const query: Query = {}
  for (const pair of rest.join('?').split('&')) {
    if (!pair) continue
    const [key, ...value] = pair.split('=')
    query[decode(key)] = decode(value.join('='))
  }
  return { route: path.slice(1), query, fullPath }
}
