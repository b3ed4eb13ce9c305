import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { areas } from './areas'
import { badLine, type Line } from './line'
import { findPicture, isHost, withoutSize } from './pictures'
import { bodyOf, checkCall, readCall, Refusal, refuse, type Call } from './protocol'
import { rangeOf } from './range'
import { createRouter, duplicateRoutes, StoreResponse, type StoreEnv } from './routes'
import { seed } from './seed'
import { askService } from './services'
import { findFile } from './site'
import { createState } from './state'

interface Options {
  env: StoreEnv
  /** Milliseconds that every response takes, to see the app on a slow line. */
  delay?: number
  /** Simulates a bad connection; the same seed always causes the same trouble. */
  badLineSeed?: string
}

const API = /^\/(mallapi|mallmarket|vrm-[a-z-]+)\//
const SERVICE = /^\/(map|cloud|cashier|bank)\//

/** A small department store that responds as the real backend would, seeded afresh each time it is made. */
export function createDemoStore({ env, delay = 0, badLineSeed }: Options) {
  let line = badLineSeed ? badLine(badLineSeed) : undefined
  const state = createState()
  const { members, orders } = state
  seed(state)
  const endpoints = areas.flatMap((area) => Object.entries(area(state, env) ?? {}))
  const duplicates = duplicateRoutes(endpoints)
  if (duplicates.length) console.warn('The demo store defines these routes twice:', duplicates)
  const findRoute = createRouter(endpoints)
  /** The newest calls' results, by their request ids. */
  const results = new Map<unknown, Promise<unknown>>()

  /**
   * A browser may repeat a request by itself when the connection breaks. The store then acts only once: a repeated GET
   * gets the same result, anything else is refused.
   */
  function once({ method, headers }: Call, act: () => Promise<unknown>) {
    const known = results.get(headers.requestid)
    if (known && method !== 'GET') refuse('请勿重复提交')
    const result = known ?? act()
    results.set(headers.requestid, result)
    if (results.size > 500) results.delete(results.keys().next().value)
    return result
  }

  async function respond(call: Call, signal: AbortSignal): Promise<StoreResponse> {
    const route = findRoute(call)
    if (!route) return new StoreResponse(404, { code: 1, msg: '没有这个接口' })
    const { endpoint, params } = route
    try {
      if (!endpoint.isUnsigned) checkCall(call, env.VITE_SIGN_WORD)
      const user = members.ofToken(String(call.headers['third-session'] ?? ''))
      const member = () => members.signedIn(user)
      const act = async () =>
        endpoint({ query: call.query, body: bodyOf(call), params, user, member, call, signal })
      const data = (await (endpoint.isUnsigned ? act() : once(call, act))) ?? null
      if (data instanceof StoreResponse) return data
      return new StoreResponse(200, endpoint.isUnsigned ? data : { code: 0, msg: '', data, ok: true })
    } catch (reason) {
      if (reason instanceof Refusal) {
        // Callers of unsigned endpoints read the status, not the code.
        const status = endpoint.isUnsigned ? 400 : 200
        return new StoreResponse(status, {
          code: reason.code,
          msg: reason.message,
          data: reason.data,
          ok: false,
        })
      }
      console.error(call.method, call.path, reason)
      return new StoreResponse(500, { code: 1, msg: '服务器开小差了，请稍后再试' })
    }
  }

  async function sendPicture(
    host: string,
    path: string,
    asked: string | undefined,
    response: ServerResponse,
  ) {
    try {
      const name = decodeURIComponent(path)
      const upload = host === 'pictures' ? state.uploads.get(withoutSize(name)) : undefined
      const picture = upload ?? (await findPicture(host, name))
      if (!picture) return void response.writeHead(404).end()
      const { status, headers, part } = rangeOf(picture.data, asked)
      response
        .writeHead(status, { ...headers, 'Content-Type': picture.type, 'Cache-Control': 'max-age=86400' })
        .end(part)
    } catch (reason) {
      console.error(path, reason)
      response.writeHead(500).end()
    }
  }

  /** Responds to a request that is for the store, and passes any other on. */
  async function handle(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const path = request.url!.split('?')[0]
    const [, folder, ...rest] = path.split('/')
    if (isHost(folder)) return sendPicture(folder, rest.join('/'), request.headers.range, response)
    const file = findFile(path)
    if (file) return void response.writeHead(200, { 'Content-Type': file.type }).end(file.data)
    if (!API.test(path) && !SERVICE.test(path)) return next()

    const closed = new AbortController()
    response.on('close', () => closed.abort())
    const call = await readCall(request).catch(() => undefined)
    // The app aborted the request while it was still sending.
    if (!call) return
    const { there = 0, back, until, fault } = (API.test(path) && line?.(call)) || {}
    if (delay || there) await wait((delay || 0) + there)
    if (fault === 'failed') return void response.writeHead(502).end()
    if (fault === 'expired') members.expire(String(call.headers['third-session']))
    // The store runs no timers: deadlines take effect with the next request.
    members.all.forEach(orders.closeOverdue)

    if (SERVICE.test(path)) {
      const result = askService(call, env, state)
      if (!result) return void response.writeHead(404).end()
      return void response.writeHead(200, { 'Content-Type': result.type, ...result.headers }).end(result.data)
    }
    if (fault === 'forestalled') {
      await respond(call, closed.signal)
      results.delete(call.headers.requestid)
    }
    const { status, body } = await respond(call, closed.signal)
    // Serialised before the wait, so that a late response tells of the books as they were.
    const text = JSON.stringify(body)
    if (back) await wait(back)
    await until
    if (fault === 'cut') return void response.destroy()
    response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8' })
    // A browser silently repeats a request whose connection closes before the first byte.
    if (fault === 'lost') response.write('{', () => response.destroy())
    else response.end(text)
  }

  /** Puts another line between the app and the store; without one, calls go through untouched. */
  const setLine = (next?: Line) => void (line = next)

  return { handle, state, duplicates, setLine }
}

export type DemoStore = ReturnType<typeof createDemoStore>
