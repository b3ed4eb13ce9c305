import type { IncomingMessage, ServerResponse } from 'node:http'
import { areas } from './areas'
import { Cashier } from './cashier'
import { Members, type Member } from './members'
import { findPicture } from './pictures'
import { checkCall, readCall, Refusal, type Call } from './protocol'
import { askService } from './services'
import { findFile } from './site'

/** What an endpoint is asked with. */
export interface Asked {
  query: Record<string, string>
  /** The body's record, or an empty one. */
  body: Record<string, unknown>
  /** The parts of the path that the endpoint's own path names by ":name". */
  params: Record<string, string>
  /** The member who asks; nothing for a guest. */
  user: Member | undefined
  /** The same for endpoints that only members may ask: anyone else is told to sign in. */
  member: () => Member
}

/** Answers with the `data` of the answer, or throws a `Refusal`. */
export type Endpoint = (asked: Asked) => unknown

/** What the store shares with the app. */
export type StoreEnv = Pick<ImportMetaEnv, 'VITE_SIGN_WORD' | 'VITE_NUMBER_PASSPHRASE' | 'VITE_MAP_KEY'>

/** One area of the store: its endpoints by method and path. It keeps its state in the function that makes them. */
export type Area = (store: {
  members: Members
  cashier: Cashier
  env: StoreEnv
}) => Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Endpoint>

interface Options {
  env: StoreEnv
  /** Milliseconds that every answer takes, to see the app on a slow line. */
  delay?: number
}

const API = /^\/(mallapi|mallmarket|vrm-[a-z-]+)\//
const SERVICE = /^\/(map|cloud|cashier)\//

/** A small department store that answers as the real backend would, seeded afresh each time it is made. */
export function createDemoStore({ env, delay = 0 }: Options) {
  const members = new Members()
  const cashier = new Cashier()
  const endpoints = areas
    .flatMap((area) => Object.entries(area({ members, cashier, env })))
    .map(([address, endpoint]) => ({ ...matcher(address), endpoint }))

  function answer(call: Call): unknown {
    checkCall(call, env.VITE_SIGN_WORD)
    const user = members.ofToken(String(call.headers['third-session'] ?? ''))
    for (const { method, pattern, endpoint } of endpoints) {
      const params = call.method === method && pattern.exec(call.path)
      if (!params) continue
      return endpoint({
        query: call.query,
        body: bodyOf(call),
        params: Object.fromEntries(
          Object.entries(params.groups ?? {}).map(([name, value]) => [name, decodeURIComponent(value)]),
        ),
        user,
        member: () => members.signedIn(user),
      })
    }
    return undefined
  }

  /** Answers a request that is for the store, and passes any other on. */
  async function handle(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const path = request.url!.split('?')[0]
    if (path.startsWith('/pictures/')) return sendPicture(path, response, next)
    const file = findFile(path)
    if (file) return void response.writeHead(200, { 'Content-Type': file.type }).end(file.data)
    if (!API.test(path) && !SERVICE.test(path)) return next()

    const call = await readCall(request)
    if (delay) await new Promise((done) => setTimeout(done, delay))
    if (SERVICE.test(path)) {
      const answer = askService(call, env, cashier)
      if (!answer) return void response.writeHead(404).end()
      return void response.writeHead(200, { 'Content-Type': answer.type }).end(answer.data)
    }
    try {
      const data = answer(call)
      if (data === undefined) send(response, 404, { code: 1, msg: '没有这个接口' })
      else send(response, 200, { code: 0, msg: '', data, ok: true })
    } catch (reason) {
      if (reason instanceof Refusal) {
        return send(response, 200, { code: reason.code, msg: reason.message, data: null, ok: false })
      }
      console.error(call.method, call.path, reason)
      send(response, 500, { code: 1, msg: '服务器开小差了，请稍后再试' })
    }
  }

  return { handle, members }
}

export type DemoStore = ReturnType<typeof createDemoStore>

/** Some endpoints take a list, and some calls no JSON at all. */
function bodyOf({ text }: Call) {
  try {
    return JSON.parse(text || '{}') as Asked['body']
  } catch {
    return {}
  }
}

function matcher(address: string) {
  const [method, path] = address.split(' ')
  return { method, pattern: new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`) }
}

function send(response: ServerResponse, status: number, body: object) {
  response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8' }).end(JSON.stringify(body))
}

async function sendPicture(path: string, response: ServerResponse, next: () => void) {
  const picture = await findPicture(decodeURIComponent(path.slice('/pictures/'.length)))
  if (!picture) return next()
  response
    .writeHead(200, { 'Content-Type': picture.type, 'Cache-Control': 'max-age=86400' })
    .end(picture.data)
}
