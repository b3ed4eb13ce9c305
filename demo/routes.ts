import type { Call } from './protocol'
import type { State } from './state'
import type { Member } from './state/members'

/** What an endpoint is called with. */
export interface Asked {
  query: Record<string, string>
  /** The JSON body or the form's fields; empty without either. */
  body: Record<string, unknown>
  /** The parts of the path that the route names by ":name". */
  params: Record<string, string>
  /** The member who asks; undefined for a guest. */
  user: Member | undefined
  /** Returns the member who asks, for endpoints that only members may call. Anyone else is told to sign in. */
  member: () => Member
  /** The request as it came. */
  call: Call
  /** Aborts when the app gives up a request that is being held. */
  signal: AbortSignal
}

/** Returns the `data` of the response, or a promise of it, or calls `refuse`. */
export type Endpoint = ((asked: Asked) => unknown) & { isUnsigned?: boolean }

/** An endpoint that takes requests without a signature, and whose result is the whole JSON body. */
export const unsigned = (endpoint: Endpoint): Endpoint =>
  Object.assign((asked: Asked) => endpoint(asked), { isUnsigned: true })

/** Return one from an endpoint to set the HTTP status and the whole body yourself. */
export class StoreResponse {
  constructor(
    readonly status: number,
    readonly body?: unknown,
  ) {}
}

/** The settings that the store shares with the app. */
export type StoreEnv = Pick<
  ImportMetaEnv,
  | 'VITE_SIGN_WORD'
  | 'VITE_NUMBER_PASSPHRASE'
  | 'VITE_MAP_KEY'
  | 'VITE_STORAGE_BUCKET'
  | 'VITE_STORAGE_KEY_ID'
  | 'VITE_STORAGE_KEY_SECRET'
>

/** Endpoints by method and path. A query narrows a route: "POST /vrm-accnt-api/rest?method=vrm.coupon.getlist". */
export type Endpoints = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Endpoint>

/** Runs once for each store: seeds the area's story and returns its endpoints, if it has any. */
export type Area = (state: State, env: StoreEnv) => Endpoints | void

function parseRoute(route: string, endpoint: Endpoint) {
  const [method, url] = route.split(' ')
  const [path, search] = url.split('?')
  return {
    endpoint,
    method,
    pattern: new RegExp(`^${path.replace(/\/$/, '').replace(/:(\w+)/g, '(?<$1>[^/]+)')}/?$`),
    conditions: [...new URLSearchParams(search)],
    paramCount: path.split(':').length - 1,
  }
}

/** Finds a call's endpoint. The most specific route wins, so the order of the areas does not matter. */
export function createRouter(entries: [route: string, endpoint: Endpoint][]) {
  const routes = entries
    .map(([route, endpoint]) => parseRoute(route, endpoint))
    .sort((a, b) => a.paramCount - b.paramCount || b.conditions.length - a.conditions.length)

  return (call: Call) => {
    for (const { endpoint, method, pattern, conditions } of routes) {
      const match = method === call.method && pattern.exec(call.path)
      if (!match || conditions.some(([key, value]) => call.query[key] !== value)) continue
      const params = Object.entries(match.groups ?? {}).map(([name, value]) => [
        name,
        decodeURIComponent(value),
      ])
      return { endpoint, params: Object.fromEntries(params) as Asked['params'] }
    }
    return undefined
  }
}

/** The routes that are defined more than once. Only the first of each responds. */
export function duplicateRoutes(entries: [route: string, endpoint: Endpoint][]) {
  const routes = entries.map(([route]) => route.replace(/:\w+/g, ':id').replace(/\/$/, ''))
  return routes.filter((route, index) => routes.indexOf(route) < index)
}
