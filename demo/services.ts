import { askBank } from './bank/service'
import { mapResponse } from './map/service'
import { drawTile } from './map/tiles'
import type { Call } from './protocol'
import type { StoreEnv } from './routes'
import type { State } from './state'

interface ServiceResponse {
  type: string
  data: string
  headers?: Record<string, string>
}

const json = (record: object): ServiceResponse => ({
  type: 'application/json; charset=utf-8',
  data: JSON.stringify(record),
})

/** The carrier's credential of a browser holds the number itself. */
function numberOf(text: string) {
  const { access_token } = JSON.parse(text) as { access_token?: string }
  return access_token ? { phoneNumber: access_token } : { errMsg: '取号失败，请稍后再试' }
}

const TILE = /^\/map\/tiles\/(\d+)\/(\d+)\/(\d+)$/

/** What the app asks of others than the store: the map, the phone's own number, the bank, and those who take money. */
export function askService(
  { method, path, query, text }: Call,
  env: StoreEnv,
  state: State,
): ServiceResponse | undefined {
  if (path.startsWith('/cashier/')) return json(state.cashier.serve(method, query.token))
  // The app frames the bank's pages for one-code pay without an origin of their own.
  if (path.startsWith('/bank/'))
    return { ...json(askBank(state, path, text)), headers: { 'Access-Control-Allow-Origin': '*' } }
  if (path === '/cloud/getPhoneNumber') return json(numberOf(text))
  const [, ...tile] = TILE.exec(path) ?? []
  if (tile.length) {
    const [zoom, x, y] = tile.map(Number)
    return { type: 'image/svg+xml', data: drawTile(zoom, x, y) }
  }
  const found = path.startsWith('/map/') && mapResponse(path.slice('/map'.length), query, env.VITE_MAP_KEY)
  return found ? json(found) : undefined
}
