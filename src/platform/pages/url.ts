import type { Route } from '@/config/routes'

/** A page's query as its hooks receive it: decoded once, here. */
export type Query = Record<string, string | undefined>

export interface ParsedUrl {
  /** The page's route, without a leading slash and without a query. */
  route: string
  query: Query
  /** The whole URL with its query, and with a leading slash. */
  fullPath: string
}

/** What the address bar names; empty when the app was opened without a page. */
export const addressInUrl = () => location.hash.slice(1)

/** A text that can't be decoded is returned unchanged. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function parseUrl(url: string): ParsedUrl {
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

/** A route with or without a query. */
export type PageUrl = Route | (string & { readonly isPageUrl: true })

export type QueryValues = Record<string, string | number | boolean | null | undefined>

/** The URL with more query pairs, encoded. Values that are `null` or `undefined` are left out. */
export function withQuery<Url extends string>(url: Url, query: QueryValues = {}) {
  const pairs = Object.entries(query).flatMap(([key, value]) =>
    value === undefined || value === null ? [] : `${key}=${encodeURIComponent(value)}`,
  )
  const joined = pairs.length ? `${url}${url.includes('?') ? '&' : '?'}${pairs.join('&')}` : url
  return joined as Url extends PageUrl ? PageUrl : string
}

/** The URL of one of the app's pages: `pageUrl('/pages/micro-page/index', { id })`. */
export const pageUrl = (route: Route, query?: QueryValues): PageUrl => withQuery(route, query)
