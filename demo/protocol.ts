import { createHash } from 'node:crypto'
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http'

/** Why the store does not do what it was asked; goes out as the answer's code and message. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

export const SESSION_EXPIRED = 60001

export interface Call {
  method: string
  path: string
  headers: IncomingHttpHeaders
  query: Record<string, string>
  /** The body as it came. */
  text: string
}

export async function readCall(request: IncomingMessage): Promise<Call> {
  const url = new URL(request.url!, 'http://store')
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return {
    method: request.method!,
    path: url.pathname,
    headers: request.headers,
    query: Object.fromEntries(url.searchParams),
    text: Buffer.concat(chunks).toString(),
  }
}

const MINUTE = 60_000
const REQUEST_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/

/** The parameters as both sides sign them. */
function signedParams({ method, query, text, headers }: Call) {
  if (method === 'GET' || method === 'DELETE') {
    return Object.keys(query)
      .sort()
      .map((key) => `${key}=${query[key]}`)
      .join('&')
  }
  // A form is signed as the JSON text of its record.
  const isForm = headers['content-type']?.startsWith('application/x-www-form-urlencoded')
  return isForm ? JSON.stringify(Object.fromEntries(new URLSearchParams(text))) : text || '{}'
}

/** Refuses a call that does not come from the app: every header has its say. */
export function checkCall(call: Call, signWord: string) {
  const { headers } = call
  const timestamp = String(headers.timestamp)
  const requestId = String(headers.requestid)
  if (headers['client-type'] !== 'APP' || headers['tenant-id'] !== '1') throw new Refusal(1, '请求来源错误')
  if (!['Android', 'iOS', 'Other'].includes(String(headers.os))) throw new Refusal(1, '请求来源错误')
  if (!(Math.abs(Date.now() - Number(timestamp)) < 10 * MINUTE)) throw new Refusal(1, '请求已过期')
  if (!REQUEST_ID.test(requestId)) throw new Refusal(1, '请求编号错误')

  const text = `timestamp=${timestamp}&requestId=${requestId}&params=${signedParams(call)}&securityKey=${signWord}`
  if (createHash('md5').update(text).digest('hex') !== headers.sign) throw new Refusal(1, '签名错误')
}
